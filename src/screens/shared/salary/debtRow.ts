import { money } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { salaryMessages } from '@/screens/shared/messages/salaryMessages'

const texts = {
  ...salaryMessages,
  employeeOwes: ['Долг сотрудника', 'Owed by the employee'],
} satisfies Catalogue

/** What a person is owed now: both sides read the same, and nobody has to interpret a minus. */
export function debtRow(balance: number): { label: string; value: string } {
  const { t } = useMessages(texts)
  return {
    label: t(balance < 0 ? 'employeeOwes' : 'dashboard_wage_arrears'),
    value: money(Math.abs(balance)),
  }
}
