import { useRoute } from 'vue-router'
import { usePermissions } from '@/core/session/permissions'

const all = ['report', 'receipts', 'sales', 'clients', 'deposits'] as const

/** The tabs of a shift's report that the user may see here; without any there is no report. */
export function useReportTabs() {
  const { can } = usePermissions()
  const isFinance = useRoute().name === 'shift-detail'
  return all.filter((tab) => can(isFinance ? 'finance_view' : `terminal_tab_statistics_${tab}`))
}
