/*
 * Fetches the user's notices and news and sends the answer to an invitation. The two calls meet in
 * the reply, which reads the notices again to find out whether an earlier answer has arrived.
 */
import { http } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import type { Catalogue } from '@/core/i18n/translator'
import { makeOnce, seenBy } from '@/core/once'
import { sameValue } from '@/core/values'
import type { Invitation, NewsItem } from './records'

export interface InfoPanelAnswer {
  newUser: boolean
  phone: string
  phoneSmsConfirm: boolean
  invite: Invitation[]
  review: unknown[]
  news: NewsItem[]
}

export type InvitationReply = 'accept' | 'decline'

/**
 * Partial, because members may be absent; whoever reads the answer has to fill them in.
 */
export const getStatusInfoPanel = () => http.get<Partial<InfoPanelAnswer>>('/api/infopanel')

const texts = {
  accept: ['приглашение принято', 'invitation accepted'],
  decline: ['приглашение отклонено', 'invitation declined'],
} satisfies Catalogue

/** An answered invitation isn't listed any more. */
export const replyToInvite = makeOnce(
  'invitation',
  (id: number, status: InvitationReply) => http.post('/api/infopanel/invite', { id, status }),
  {
    ...seenBy(
      async (id: number, _status: InvitationReply) => {
        const { invite } = await getStatusInfoPanel()
        // An answer without any list counts as the invitation being gone, just as a list that
        // lacks its number.
        return !invite?.some(({ inviteId }) => sameValue(inviteId, id))
      },
      (_, status) => useMessages(texts).t(status),
    ),
    place: (id) => id,
  },
)
