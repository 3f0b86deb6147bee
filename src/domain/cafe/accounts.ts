import { defineStore } from 'pinia'
import { ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { holds } from '@/core/mergeChanges'
import { makeOnce } from '@/core/once'
import { asMeant } from '@/core/records'
import { sameValue } from '@/core/values'

/** A payment account of the cafe as its settings hold it. */
export interface PaymentAccount {
  id: number | null
  accountName: string
  /** How the terminal calls it. */
  posName: string
  /** 0 while none is chosen. */
  legalEntityId: number
  accountBalance: number
  currencyCode: string
  type: 'cash' | 'electronical'
  isFiscal: boolean
  showInPos: boolean
  /** For payments without cash; decides where `type` only follows. */
  isElectronic: boolean
  useInDeposit: boolean
}

export interface Currency {
  currencyCode: string
  name: string
}

const newAccount: PaymentAccount = {
  id: null,
  accountName: '',
  posName: '',
  legalEntityId: 0,
  accountBalance: 0,
  currencyCode: 'RUB',
  type: 'cash',
  isFiscal: false,
  showInPos: false,
  isElectronic: false,
  useInDeposit: false,
}

export const makePaymentAccount = (source: Partial<PaymentAccount> = {}): PaymentAccount => ({
  ...newAccount,
  ...asMeant(source, newAccount),
})

/** An account that the terminal doesn't show takes neither deposits nor fiscal payments. */
export function showInPos(account: PaymentAccount, isShown: boolean): PaymentAccount {
  return { ...account, showInPos: isShown, useInDeposit: isShown, isFiscal: isShown }
}

/** Whether deposits that guests may have on the account are out of reach after a change of it. */
export const closesDeposits = (before: PaymentAccount, after: PaymentAccount) =>
  before.showInPos &&
  before.useInDeposit &&
  !(after.showInPos && sameValue(after.legalEntityId, before.legalEntityId))

interface FinanceAnswer {
  finance: PaymentAccount[]
  currencies: Currency[]
}

export const getFinance = (cafeId: number) =>
  http.get<FinanceAnswer>(apiPath`/api/cafe/${cafeId}/settings/finance`)

const addFinanceAccount = makeOnce(
  'account',
  (cafeId: number, account: PaymentAccount) =>
    http.post(apiPath`/api/cafe/${cafeId}/settings/finance/add`, account),
  {
    rows: async (cafeId: number) => (await getFinance(cafeId)).finance ?? [],
    // The server tells its type by rules of its own.
    isLike: (row, _, { type: _type, ...account }) => holds(row, account),
    called: (_, { accountName }) => accountName,
  },
)

/** Goes out whole, with its balance as it was read right before: a missing one would count as nothing. */
const updateFinanceAccount = (cafeId: number, account: PaymentAccount) =>
  http.change(apiPath`/api/cafe/${cafeId}/settings/finance/update`, account)

/** The accounts that the cafe takes money into. */
export const useAccountsStore = defineStore(
  'cafeAccounts',
  () => {
    const accounts = ref<PaymentAccount[]>([])
    /** All sums of the service are roubles: an account in another currency would be added to them. */
    const currencies = ref<Currency[]>([])
    const currency = ref('RUB')

    const getFinanceInfo = latest(getFinance, (answer) => {
      accounts.value = (answer.finance ?? []).map(makePaymentAccount)
      currencies.value = (answer.currencies ?? []).filter(
        ({ currencyCode }) => currencyCode === 'RUB',
      )
    })

    const find = (id: unknown) => accounts.value.find((one) => sameValue(one.id, id))

    return {
      accounts,
      currencies,
      currency,
      find,
      getFinanceInfo,
      addFinanceAccount,
      updateFinanceAccount,
    }
  },
  { scope: 'cafe' },
)
