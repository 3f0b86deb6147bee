/*
 * Finds out what ties a legal entity to a cafe and asks the user before it is taken out. tiesOf
 * reads the cafe's accounts and printers and reduces them to two texts, from which mayLeaveCafe
 * makes the lines of its question. A read that the server refuses counts as no tie; another
 * failure is told to the user and ends in a no.
 */
import { ask } from '@/core/ask'
import { isRefusal } from '@/core/http/exchange'
import { tellFailure, unreported } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { sameValue } from '@/core/values'
import { getFinance } from '@/domain/cafe/accounts'
import type { NamedRecord } from '@/domain/cafe/records'
import { hasFiscalRegister, makeEntityPrinter } from '@/domain/printing/entityPrinter'
import { getEntitiesPrinters } from '@/domain/printing/service'
import { entityTiesMessages } from './messages'

/**
 * Whether a legal entity may leave a cafe. One with accounts or a register there takes the till's
 * receipts along, so its user is told of them first.
 */
export async function mayLeaveCafe(entity: NamedRecord, cafe: NamedRecord): Promise<boolean> {
  const { t } = useMessages(entityTiesMessages)
  let ties: { accounts: string; register?: string }
  try {
    ties = await tiesOf(entity.id, cafe.id)
  } catch (failure) {
    tellFailure(failure)
    // With its ties unknown the entity stays, just as if the user had said no.
    return false
  }
  const { accounts, register } = ties
  // Without accounts or a register the text is empty or undefined, and its line is filtered out.
  const lines = [
    accounts && t('entityAccounts', { names: accounts }),
    register && t('entityRegister', { name: register }),
  ].filter(Boolean)
  // Nothing would be lost, so there is no question.
  if (!lines.length) return true
  return ask({
    title: t('entityLeaves', { entity: entity.name, cafe: cafe.name }),
    text: lines.join('\n'),
    yes: t('takeOut'),
    no: t('cancel'),
    isDanger: true,
  })
}

async function tiesOf(entityId: number, cafeId: number) {
  // Accounts and printers both carry a legalEntityId, so one test serves for the two lists.
  const isIts = ({ legalEntityId }: { legalEntityId?: unknown }) =>
    sameValue(legalEntityId, entityId)
  // Each read handles its own refusal, so a user who may not see money is still told of the
  // register.
  const [finance, printers] = await Promise.all([
    readable(() => getFinance(cafeId)),
    readable(() => getEntitiesPrinters(cafeId)),
  ])
  // The entity's first printer is the one that counts; after a refusal there is no list and no
  // register is named.
  const row = printers?.find(isIts)
  const printer = row && makeEntityPrinter(row)
  return {
    accounts: (finance?.finance ?? [])
      .filter(isIts)
      .map(({ accountName }) => accountName)
      .join(', '),
    register: printer && hasFiscalRegister(printer) ? printer.kkmFiscalName : undefined,
  }
}

/** Whoever may change the entities needn't be allowed to see money or printers. */
const readable = <T>(read: () => Promise<T>) =>
  unreported(read).catch((failure) => {
    if (isRefusal(failure)) return undefined
    throw failure
  })
