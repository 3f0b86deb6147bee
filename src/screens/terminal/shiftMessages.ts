/*
 * Holds the texts about shifts, receipts and registers that stand in the way of work or of closing
 * the day, each as a pair with Russian first and English second.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * A placeholder such as `{names}` must be spelled alike in both languages. `satisfies` checks the
 * shape but keeps the exact keys in the type.
 */
export const shiftMessages = {
  askForShift: [
    'На вас не назначена смена. Попросите назначить её того, кто составляет график.',
    'There is no shift assigned to you. Ask whoever plans the schedule to assign one.',
  ],
  stillAtWork: [
    'Ещё на смене, и часы идут дальше: {names}',
    'Still at work, and the hours go on: {names}',
  ],
  dayNotClosed: [
    'С тех пор день не закрывали: закройте заведение и откройте снова.',
    'The day has not been closed since: close the venue and open it again.',
  ],
  openReceipts: [
    'Сначала закройте открытые чеки: {places}',
    'First close the open receipts: {places}',
  ],
  openRegisters: [
    'Не закрыта смена на KKM, через сутки чеки не напечатаются: {names}',
    'The register’s shift is still open, after a day no receipt will print: {names}',
  ],
  forgotten: [
    'Закройте её и откройте новую, чтобы начать работу.',
    'Close it and open a new one to start work.',
  ],
} satisfies Catalogue
