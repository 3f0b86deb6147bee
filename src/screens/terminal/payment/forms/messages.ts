import { useMessages } from '@/core/i18n/messages'
import { terminalMessages } from '@/screens/shared/messages/terminalMessages'
import { paymentMessages } from '../messages'

export function useFormMessages() {
  const { t } = useMessages(paymentMessages, terminalMessages)
  return {
    t,
    /** The text as the label of a value; some texts bring their colon along. */
    label: (key: Parameters<typeof t>[0]) => `${t(key).trim().replace(/:$/, '')}:`,
  }
}
