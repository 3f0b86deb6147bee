import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import type { Invitation, NewsItem } from './records'
import * as service from './service'

/** What the server reports for the signed-in user outside any cafe. */
export const useInfoPanelStore = defineStore(
  'infopanel',
  () => {
    const newUser = ref(false)
    const phone = ref('')
    const phoneSmsConfirm = ref(false)
    const invites = ref<Invitation[]>([])
    const reviews = ref<unknown[]>([])
    const news = ref<NewsItem[]>([])

    function setStatusInfoPanel(answer: Partial<service.InfoPanelAnswer>) {
      newUser.value = answer.newUser ?? false
      phone.value = answer.phone ?? ''
      phoneSmsConfirm.value = answer.phoneSmsConfirm ?? false
      invites.value = answer.invite ?? []
      reviews.value = answer.review ?? []
      news.value = answer.news ?? []
    }

    const getStatusInfoPanel = latest(service.getStatusInfoPanel, setStatusInfoPanel)

    async function replyToInvite(reply: { id: number; response: service.InvitationReply }) {
      await service.replyToInvite(reply.id, reply.response)
      invites.value = invites.value.filter(
        (invite) => !sameValue(invite.inviteId ?? invite.id, reply.id),
      )
    }

    /** Only here: the server's own marks come back with the next load. */
    function markRead(id: number) {
      const item = news.value.find((one) => one.id === id)
      if (item) item.active = false
    }

    return {
      newUser,
      phone,
      phoneSmsConfirm,
      invites,
      reviews,
      news,
      getStatusInfoPanel,
      replyToInvite,
      markRead,
    }
  },
  { scope: 'user' },
)
