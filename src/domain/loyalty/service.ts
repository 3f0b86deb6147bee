/*
 * Makes the requests for a cafe's loyalty programs: loading, creating, changing, removing and
 * choosing the default. Creating and changing post to one path. As a creation may succeed while
 * its answer is lost, it comes with a way to read the list and recognise the program there by its
 * content.
 */
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { holds } from '@/core/mergeChanges'
import { gone, makeOnce } from '@/core/once'
import type { PriceListFolder, PriceListPosition } from '@/domain/menu/menuNodes'
import type { LoyaltyProgram } from './records'

interface LoyaltyAnswer {
  loyaltyPrograms?: Partial<LoyaltyProgram>[]
  menuFolder?: PriceListFolder[]
  menuPosition?: PriceListPosition[]
}

export const getLoyalty = (cafeId: number) =>
  http.get<LoyaltyAnswer>(apiPath`/api/cafe/${cafeId}/loyalty`)

/** Takes new programs, and changes to the one whose id is sent. */
const savePath = (cafeId: number) => apiPath`/api/cafe/${cafeId}/loyalty/add`

/**
 * Cuts records down to what identifies them: [{ id: 7, price: 90 }] becomes [{ id: 7 }].
 */
const idsOf = (records: readonly { id: number }[]) => records.map(({ id }) => ({ id }))

export const createProgram = makeOnce(
  'loyalty program',
  (cafeId: number, program: LoyaltyProgram) => http.post(savePath(cafeId), program),
  {
    rows: async (cafeId: number) => (await getLoyalty(cafeId)).loyaltyPrograms ?? [],
    // Compares a listed program with the one that was sent. Another discount, step or last day
    // makes it a different program, even under the same title.
    isLike: (row, _, program) =>
      holds(row, {
        ...program,
        // Here the server has the last word.
        default: undefined,
        loyaltyTypeName: undefined,
        discountTypeName: undefined,
        // Prices and stocks of what is left out go on changing.
        excludeMenuFolders: idsOf(program.excludeMenuFolders),
        excludeMenuPositions: idsOf(program.excludeMenuPositions),
      }),
    called: (_, { title }) => title,
  },
)

export const updateProgram = (cafeId: number, program: LoyaltyProgram) =>
  http.change(savePath(cafeId), program)

export const removeProgram = gone((cafeId: number, id: number) =>
  http.post(apiPath`/api/cafe/${cafeId}/loyalty/delete`, { id }),
)

export const setDefault = (cafeId: number, id: number) =>
  http.change(apiPath`/api/cafe/${cafeId}/loyalty/default`, { id })
