/*
 * Holds the user's notices, invitations and news, and takes them over from the server as one
 * answer. A fetched answer replaces all the lists at once, while the numbers of read news are kept
 * apart and survive it. The news shown is computed from both, so an item stays read when the list
 * is fetched again.
 */
import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { latest } from '@/core/http/latest'
import { asMeant, withDefaults } from '@/core/records'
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
    const listedNews = ref<NewsItem[]>([])
    /** The server isn't told what was read. */
    const readNews = ref<number[]>([])
    const news = computed(() =>
      listedNews.value.map((item) => ({
        ...item,
        active: item.active && !readNews.value.includes(item.id),
      })),
    )

    function setStatusInfoPanel(source: Partial<service.InfoPanelAnswer>) {
      // Members the server left out become empty values, so old invitations or news don't linger
      // after an answer that lacks them.
      const answer = withDefaults<service.InfoPanelAnswer>(source, {
        newUser: false,
        phone: '',
        phoneSmsConfirm: false,
        invite: [],
        review: [],
        news: [],
      })
      newUser.value = answer.newUser
      phone.value = answer.phone
      phoneSmsConfirm.value = answer.phoneSmsConfirm
      invites.value = answer.invite
      reviews.value = answer.review
      listedNews.value = answer.news.map((item) => asMeant(item, { active: false }))
    }

    const getStatusInfoPanel = latest(service.getStatusInfoPanel, setStatusInfoPanel)

    async function replyToInvite(reply: { id: number; response: service.InvitationReply }) {
      // Waits for the server first: if it fails, the error goes to the caller and the invitation
      // stays listed.
      await service.replyToInvite(reply.id, reply.response)
      // The reply names the invitation's number; the notice's own is compared only where there is
      // no other. With a reply to 5, a notice 5 for invitation 8 stays.
      invites.value = invites.value.filter(
        (invite) => !sameValue(invite.inviteId ?? invite.id, reply.id),
      )
    }

    // A number pushed twice makes no difference, since news only asks whether it is included.
    const markRead = (id: number) => void readNews.value.push(id)

    return {
      newUser,
      phone,
      phoneSmsConfirm,
      invites,
      reviews,
      listedNews,
      readNews,
      news,
      getStatusInfoPanel,
      replyToInvite,
      markRead,
    }
  },
  { scope: 'user' },
)
