import { usePermissions } from '@/core/session/permissions'
import { useIsTill } from './useIsTill'

const all = ['report', 'receipts', 'sales', 'clients', 'deposits'] as const

/** The tabs of a shift's report that the user may see here; without any there is no report. */
export function useReportTabs() {
  const { can } = usePermissions()
  const isTill = useIsTill()
  return all.filter((tab) => can(isTill ? `terminal_tab_statistics_${tab}` : 'finance_view'))
}
