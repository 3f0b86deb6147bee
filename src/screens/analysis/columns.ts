/** A column of figures, which can be put in order. */
export const figures = { dataType: 'numeric', sortable: true, align: 'right' } as const

/** With two decimals each, so that shares can be compared down the column. */
export const share = (percent: number) => `${percent.toFixed(2).replace('.', ',')}%`
