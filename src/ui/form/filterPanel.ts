import type { InjectionKey } from 'vue'

/** Given where a table's filters stand: on phones they take the form of its filter panel. */
export const filterPanelKey: InjectionKey<boolean> = Symbol('filter panel')
