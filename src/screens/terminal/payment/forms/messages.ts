import { useMessages } from '@/core/i18n/messages'
import { terminalMessages, type TerminalText } from '@/screens/shared/messages/terminalMessages'

export function useFormMessages() {
  const { t } = useMessages(terminalMessages)
  return {
    t,
    /** The text as the label of a value; some texts bring their colon along. */
    label: (key: TerminalText) => `${t(key).trim().replace(/:$/, '')}:`,
  }
}
