import { defineStore } from 'pinia'
import { ref } from 'vue'
import { useLastingNotices } from '@/core/device/lastingNotices'
import { unreported } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { sure } from '@/core/sure'
import { mergeMessages } from './messages'
import { depositAccounts, plainName, type Client, type DepositAccount } from './records'
import * as service from './service'
import { clientSource } from './source'

/**
 * Comment and plastic card of the client who `goes` stay with the one who has none of his own. Some
 * servers see to it when they merge the two, others don't.
 */
async function keepNotes(cafeId: number, goes: Client, stays: Client): Promise<void> {
  const { comment, cardNumber } = goes
  if (!comment && !cardNumber) return
  const { getClientDetails, update } = clientSource('office', cafeId)
  async function keep() {
    const now = await getClientDetails(stays.id!)
    const lacking = {
      ...(!now.comment && comment && { comment }),
      ...(!now.cardNumber && cardNumber && { cardNumber }),
    }
    if (Object.keys(lacking).length) await unreported(() => update({ ...now, ...lacking }))
    return true
  }
  await sure(keep, keep).catch((failure: unknown) => {
    console.warn(failure)
    const notes = [comment, cardNumber].filter(Boolean).join(', ')
    const text = useMessages(mergeMessages).t('notesNotKept', { name: plainName(stays), notes })
    useLastingNotices().tell(text)
  })
}

/** What the client pages offer for choice; the clients themselves are read page by page. */
export const useClientsStore = defineStore(
  'cafeClients',
  () => {
    const loyalty = ref<{ id: number; title: string }[]>([])
    const cohort = ref<{ id: number; name: string }[]>([])
    const merge = ref<service.ClientMerge[]>([])
    const finance = ref<DepositAccount[]>([])

    const getState = latest(service.get, (answer) => {
      loyalty.value = answer.loyalty ?? []
      cohort.value = answer.cohort ?? []
      merge.value = answer.merge ?? []
    })
    const getFinance = latest(service.getFinanceList, (accounts) => {
      finance.value = depositAccounts(accounts)
    })

    async function mergeCrmToMobile(cafeId: number, crmClient: Client, mobileClient: Client) {
      await service.mergeCrmToMobile(cafeId, crmClient, mobileClient)
      await keepNotes(cafeId, crmClient, mobileClient)
      // The merge stands, whether or not its history can be read now.
      getState(cafeId).catch(() => {})
    }

    return { loyalty, cohort, merge, finance, getState, getFinance, mergeCrmToMobile }
  },
  { scope: 'cafe' },
)
