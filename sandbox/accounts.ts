/*
 * Works out what an account holds from its opening sum and the movements, and shapes the account
 * for answers. No balance is stored, so accountRecord shows whatever has been booked by the time
 * it is called.
 */
import { money } from './rules.ts'
import { db, type Account, type Id } from './state.ts'

/** What lies on the account now, or lay on it at an earlier moment. */
export function balanceOf(account: Account, at = Infinity): number {
  // A movement at the very moment asked for counts. An opening 100 with +50 and -20 gives 130.
  return money(
    db()
      .movements.filter((one) => one.accountId === account.id && one.at <= at)
      .reduce((sum, one) => sum + one.amount, account.opening),
  )
}

export function accountsOf(cafeId: Id): Account[] {
  return db().accounts.filter((account) => account.cafeId === cafeId)
}

export function accountRecord(account: Account) {
  return {
    id: account.id,
    accountName: account.accountName,
    posName: account.posName,
    legalEntityId: account.legalEntityId,
    accountBalance: balanceOf(account),
    currencyCode: account.currencyCode,
    type: account.type,
    isFiscal: account.isFiscal,
    showInPos: account.showInPos,
    isElectronic: account.type === 'electronical',
    useInDeposit: account.useInDeposit,
  }
}
