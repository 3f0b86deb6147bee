/*
 * Reads and changes a cafe's settings: its money accounts, how its legal entities print, the nfc
 * and deposit print records and whether stock may be negative. Accounts pass through accountFrom
 * both when added and when changed; the balance isn't a field to overwrite, so correctBalance
 * books the difference as a movement. Printer rows are kept per cafe and legal entity and are laid
 * over the defaults of noPrinter when read.
 */
import type { Router } from 'express'
import { accountRecord, accountsOf, balanceOf } from '../accounts.ts'
import { currencies } from '../data/lookups.ts'
import { equipmentAddress, equipmentPort } from '../equipment.ts'
import { textOf } from '../forms.ts'
import { amountOf, caller, cafeOf, found, isSame, isYes, money, needs, refuse } from '../rules.ts'
import { db, nextId, now, type Account, type Cafe, type Id } from '../state.ts'

function accountFrom(form: Record<string, unknown>, cafe: Cafe, stored?: Account) {
  const entity = db().legalEntities.find((one) => isSame(one.id, form.legalEntityId))
  // The entity must be one of the cafe's, or the one the account already has: an old account can
  // still be saved after its entity has left the cafe. A new account has no stored one, so only
  // the first way is open to it.
  const mayUse =
    entity && (cafe.legalEntityIds.includes(entity.id) || entity.id === stored?.legalEntityId)
  if (!mayUse) refuse(422, 'Выберите юр. лицо')
  // An unknown currency isn't refused but becomes RUB.
  return {
    accountName: textOf(form.accountName) || refuse(422, 'Укажите название счёта'),
    posName: textOf(form.posName),
    legalEntityId: entity.id,
    currencyCode:
      currencies.find((one) => one.currencyCode === form.currencyCode)?.currencyCode ?? 'RUB',
    // The client changes this mark alone and leaves the type as it was.
    type: isYes(form.isElectronic) ? ('electronical' as const) : ('cash' as const),
    isFiscal: isYes(form.isFiscal),
    showInPos: isYes(form.showInPos),
    useInDeposit: isYes(form.useInDeposit),
  }
}

/** A balance that was typed anew is booked as a correction, so that the history still adds up. */
function correctBalance(account: Account, balance: number, userId: Id): void {
  // Typed 500 against a booked 480 gives a movement of 20, typed 450 one of -30; an unchanged
  // balance gives 0 and books nothing.
  const amount = money(balance - balanceOf(account))
  if (!amount) return
  db().movements.push({
    id: nextId('movements'),
    cafeId: account.cafeId,
    accountId: account.id,
    amount,
    at: now(),
    kind: 'correction',
    sourceId: null,
    userId,
  })
}

const printerNumbers = ['kkmFiscalId', 'kkmPrecheckId']
/** Nothing is chosen yet, but the venue's print service runs. */
const noPrinter = (): Record<string, string | number> => ({
  platform: 'web',
  kkmFiscalId: 0,
  kkmFiscalName: '',
  fiscalBrand: 'ATOL',
  fiscalIpAddress: '',
  fiscalPort: '',
  kkmPrecheckId: 0,
  kkmPrecheckName: '',
  precheckBrand: 'ATOL',
  precheckIpAddress: '',
  precheckPort: '',
  cashierInn: '',
  cashierName: '',
  ipAddress: equipmentAddress,
  port: String(equipmentPort()),
})

/** How each legal entity of the cafe prints. */
export function printerRows(cafe: Cafe) {
  // Later spreads win: saved values cover the defaults, and an entity without a saved row shows
  // the defaults alone.
  return db()
    .legalEntities.filter((one) => cafe.legalEntityIds.includes(one.id))
    .map(({ id: legalEntityId }) => ({
      cafeId: cafe.id,
      legalEntityId,
      ...noPrinter(),
      ...db().printerRows.find(
        (row) => row.cafeId === cafe.id && row.legalEntityId === legalEntityId,
      )?.values,
    }))
}

function savePrinterRow(cafe: Cafe, form: Record<string, unknown>): void {
  // Takes the id from the cafe's own list, not from the form, as the rows below are compared with
  // ===.
  const legalEntityId = found(
    cafe.legalEntityIds.find((id) => isSame(id, form.legalEntityId)),
    'Юр. лицо не найдено',
  )
  // Only the names in noPrinter are taken, so other fields of the form can't get into the row. A
  // missing field overwrites too: "12" becomes 12, but an absent kkmFiscalId becomes 0.
  const values = Object.fromEntries(
    Object.keys(noPrinter()).map((name) => [
      name,
      printerNumbers.includes(name) ? Number(form[name]) || 0 : textOf(form[name]),
    ]),
  )
  const stored = db().printerRows.find(
    (row) => row.cafeId === cafe.id && row.legalEntityId === legalEntityId,
  )
  if (stored) Object.assign(stored.values, values)
  else db().printerRows.push({ cafeId: cafe.id, legalEntityId, values })
}

export function settings(api: Router): void {
  const path = '/cafe/:cafeId/settings'
  const finance = needs('cafe_settings_finance')

  api.get(`${path}/finance`, finance, (req, res) => {
    res.json({ finance: accountsOf(cafeOf(req).id).map(accountRecord), currencies })
  })

  api.post(`${path}/finance/add`, finance, (req, res) => {
    const cafe = cafeOf(req)
    const opening = money(amountOf(req.body.accountBalance))
    const account = { cafeId: cafe.id, ...accountFrom(req.body, cafe), opening }
    db().accounts.push({ ...account, id: nextId('accounts') })
    res.json({})
  })

  api.post(`${path}/finance/update`, finance, (req, res) => {
    const cafe = cafeOf(req)
    const account = found(
      accountsOf(cafe.id).find((one) => isSame(one.id, req.body.id)),
      'Счёт не найден',
    )
    // accountFrom gives no id, cafeId or opening, so these outlive the change.
    Object.assign(account, accountFrom(req.body, cafe, account))
    // The account is sent whole: without a balance it holds nothing.
    correctBalance(account, amountOf(req.body.accountBalance), caller(res).id)
    res.json({})
  })

  api.get(`${path}/kkm`, needs('cafe_settings_receipts'), (req, res) => {
    res.json(printerRows(cafeOf(req)))
  })

  api.post(`${path}/kkm/update`, needs('cafe_settings_receipts', 'cafe_settings'), (req, res) => {
    savePrinterRow(cafeOf(req), req.body)
    res.json({})
  })

  api.post(`${path}/nfc/update`, needs('cafe_settings_nfc'), (req, res) => {
    const { isActive, percoIntegration, ipAddress, port } = req.body
    if (!/^https?:\/\/./.test(textOf(ipAddress))) {
      refuse(422, 'Адрес должен начинаться с http:// или https://')
    }
    // Replaces the record whole, once amountOf has accepted the port; a refused one leaves the
    // former record.
    cafeOf(req).nfc = {
      isActive: isYes(isActive),
      percoIntegration: isYes(percoIntegration),
      ipAddress: textOf(ipAddress),
      port: amountOf(port, 'Неверный порт'),
    }
    res.json({})
  })

  api.post(`${path}/deposit/print/update`, needs('cafe_settings_receipts'), (req, res) => {
    const { enable, printerId, ip, port } = req.body
    // A printerId that is 0, missing or not a number is kept as null.
    cafeOf(req).depositPrint = {
      enable: isYes(enable),
      printerId: Number(printerId) || null,
      ip: textOf(ip),
      port: textOf(port),
    }
    res.json({})
  })

  api.post(`${path}/update`, needs('cafe_settings_stock'), (req, res) => {
    const cafe = cafeOf(req)
    cafe.isStockNegative = isYes(req.body.isStockNegative)
    res.json({ isStockNegative: cafe.isStockNegative })
  })
}
