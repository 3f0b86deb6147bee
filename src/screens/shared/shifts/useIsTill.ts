import { useRoute } from 'vue-router'

/** Whether the report stands at the till, where the shift goes on; else the office looks back at it. */
export const useIsTill = () => useRoute().name !== 'shift-detail'
