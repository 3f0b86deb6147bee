import { defineStore } from 'pinia'
import { ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { HttpFailure } from '@/core/http/exchange'
import { http } from '@/core/http/http'
import { latest } from '@/core/http/latest'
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

export const makePaymentAccount = (source?: Partial<PaymentAccount>): PaymentAccount => ({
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
  ...source,
})

/** An account that the terminal doesn't show takes neither deposits nor fiscal payments. */
export function showInPos(account: PaymentAccount, isShown: boolean): PaymentAccount {
  return { ...account, showInPos: isShown, useInDeposit: isShown, isFiscal: isShown }
}

interface FinanceAnswer {
  finance: PaymentAccount[]
  currencies: Currency[]
}

const getFinance = (cafeId: number) =>
  http.get<FinanceAnswer>(apiPath`/api/cafe/${cafeId}/settings/finance`)

const hasSameTerms = (a: PaymentAccount, b: PaymentAccount) =>
  a.accountName === b.accountName &&
  sameValue(a.legalEntityId, b.legalEntityId) &&
  a.accountBalance === b.accountBalance

/** The accounts that the cafe takes money into. */
export const useAccountsStore = defineStore(
  'cafeAccounts',
  () => {
    const accounts = ref<PaymentAccount[]>([])
    const currencies = ref<Currency[]>([])
    /** Chosen for new accounts; no server keeps it. */
    const currency = ref('RUB')

    const getFinanceInfo = latest(getFinance, (answer) => {
      accounts.value = answer.finance
      currencies.value = answer.currencies
    })

    const find = (id: unknown) => accounts.value.find((one) => sameValue(one.id, id))

    /** An account that was sent without an answer, and those that stood there before. */
    let unanswered: { account: PaymentAccount; known: unknown[] } | undefined

    /** What turns out to be made already isn't made twice. */
    async function addFinanceAccount(cafeId: number, account: PaymentAccount) {
      const known = unanswered?.known ?? accounts.value.map(({ id }) => id)
      if (unanswered && hasSameTerms(unanswered.account, account)) {
        await getFinanceInfo(cafeId)
        const isMade = accounts.value.some(
          (one) => !known.includes(one.id) && hasSameTerms(one, account),
        )
        if (isMade) return void (unanswered = undefined)
      }
      try {
        await http.post(apiPath`/api/cafe/${cafeId}/settings/finance/add`, account)
        unanswered = undefined
      } catch (failure) {
        const isLost = failure instanceof HttpFailure && failure.status === undefined
        unanswered = isLost ? { account, known } : undefined
        throw failure
      }
    }

    const updateFinanceAccount = (cafeId: number, account: PaymentAccount) =>
      http.post(apiPath`/api/cafe/${cafeId}/settings/finance/update`, account)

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
