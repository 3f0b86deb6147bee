/*
 * Reads and changes the bracelets of a cafe over HTTP, and asks the local bridge how they differ
 * from the cards at the turnstiles. The changes go to the cafe's own paths and are typed to bring
 * back its whole list; the comparison returns two lists, which are left to the caller to write.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { localClient } from '@/core/http/localClient'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { AccessBridge } from './pass'
import type { Bracelet } from './records'

/** Every answer is the cafe's whole list. */
type BraceletsAnswer = Partial<Bracelet>[]

export const getList = (cafeId: number) =>
  http.list<Partial<Bracelet>>(apiPath`/api/cafe/${cafeId}/nfc`)

export const create = makeOnce(
  'bracelet',
  (cafeId: number, bracelet: Partial<Bracelet>) =>
    http.post<BraceletsAnswer>(apiPath`/api/cafe/${cafeId}/nfc/add`, bracelet),
  {
    rows: (cafeId: number) => getList(cafeId),
    mark: ({ nfcUid }) => String(nfcUid),
    // Only these three fields are compared, so a row with another outsideId still matches.
    isLike: (row, _, { nfcUid, name, number }) => holds(row, { nfcUid, name, number }),
    // An empty name gives way to the bracelet's nfcUid.
    called: (_, { name, nfcUid }) => name || String(nfcUid),
  },
)

export const update = (cafeId: number, bracelet: Partial<Bracelet>) =>
  http.change<BraceletsAnswer>(apiPath`/api/cafe/${cafeId}/nfc/update`, bracelet)

export const remove = gone((cafeId: number, { nfcUid }: Pick<Bracelet, 'nfcUid'>) =>
  http.post<BraceletsAnswer>(apiPath`/api/cafe/${cafeId}/nfc/delete`, { nfcUid }),
)

/** Compares the cafe's list with the cards that the turnstiles know. */
export const percoSync = ({ ipAddress, port }: AccessBridge, bracelets: BraceletsAnswer) =>
  localClient(ipAddress, port).post<{
    toUpdateCRM?: BraceletsAnswer
    toImportCRM?: BraceletsAnswer
  }>('/api/perco/sync-cards', bracelets)
