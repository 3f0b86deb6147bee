/** A column of figures, which can be put in order. */
export const figures = { dataType: 'numeric', sortable: true, align: 'right' } as const
