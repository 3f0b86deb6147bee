/*
 * Answers three questions about a cafe's loyalty programmes: what the client is shown, which
 * positions a programme counts, and what percent of a payment becomes bonus. Most settings sit in
 * a programme's loose `values`, so they are read with fallbacks instead of being relied on. The
 * lists of excluded folders and positions feed both the records for the client and the coverage
 * test, so the two agree on what is left out.
 */
import { idsOf, listOf, rowOf } from '../../forms.ts'
import { db, type Id, type LoyaltyProgram, type MenuPosition } from '../../state.ts'
import type { Values } from './floor.ts'
import { folderRecord, folderTest, positionWriter } from './priceList.ts'

/** The client sends whole records of the price list: their ids are what counts. */
function excluded(program: LoyaltyProgram, what: 'Folders' | 'Positions'): Id[] {
  const records = listOf(program.values[`excludeMenu${what}`])
  // An entry without an id is passed on as it stands, so a list of plain ids works as well as a
  // list of records.
  return idsOf(records.map((record) => rowOf(record).id ?? record))
}

export function programsOf(cafeId: Id): LoyaltyProgram[] {
  return db().loyaltyPrograms.filter((one) => one.cafeId === cafeId && !one.isRemoved)
}

const typeNames: Record<string, string> = { discount: 'Скидочная', accumulative: 'Накопительная' }

export function programRecords(cafeId: Id): Values[] {
  const folders = new Map(db().menuFolders.map((folder) => [folder.id, folder]))
  const positions = new Map(db().menuPositions.map((position) => [position.id, position]))
  // Made once for all programmes, because the writer looks up the stock when it is created.
  const positionRecord = positionWriter(cafeId)
  return programsOf(cafeId).map((program) => {
    const { loyaltyType, discountType } = program.values
    return {
      ...program.values,
      id: program.id,
      title: program.name,
      isSystem: program.isSystem,
      default: program.isDefault ? 1 : 0,
      loyaltyTypeName: typeNames[String(loyaltyType)] ?? '',
      // The client compares this text: its first letter is a Latin C.
      discountTypeName: discountType === 'condition' ? 'C переходами' : 'Фиксированная',
      excludeStock: [],
      excludeMenuFolders: excluded(program, 'Folders').flatMap((id) => {
        // An id with no folder behind it drops out, as flatMap dissolves the empty list. Folders
        // marked as removed are still in the map and are written out.
        const folder = folders.get(id)
        return folder ? folderRecord(folder) : []
      }),
      excludeMenuPositions: excluded(program, 'Positions').flatMap((id) => {
        const position = positions.get(id)
        return position ? positionRecord(position) : []
      }),
    }
  })
}

/** Tells whether a program counts the sales of a position. */
export function coverage(program: LoyaltyProgram): (position: MenuPosition) => boolean {
  const positionIds = new Set(excluded(program, 'Positions'))
  const isInExcluded = folderTest(program.cafeId, excluded(program, 'Folders'))
  // A position is left out by its own id or through a folder at whatever depth above it.
  return (position) => !positionIds.has(position.id) && !isInExcluded(position.parentFolderId)
}

/** Percent of the sum paid that becomes bonus; with steps the highest one reached counts. */
export function bonusPercent(program: LoyaltyProgram, loyaltyBillSum: number): number {
  const { loyaltyType, discountType, bonusPercent: fixed, discountConditions } = program.values
  if (loyaltyType !== 'accumulative') return 0
  if (discountType !== 'condition') return Number(fixed) || 0
  const reached = listOf(discountConditions)
    .map(rowOf)
    .map((step) => ({ from: Number(step.purschaseAt) || 0, percent: Number(step.percent) || 0 }))
    .filter((step) => step.from <= loyaltyBillSum)
    .sort((a, b) => b.from - a.from)
  // With steps of 3% from 0, 5% from 10000 and 7% from 50000, a sum of 12000 leaves the first two,
  // and the descending sort puts 5% in front. Below the lowest step the answer is 0.
  return reached[0]?.percent ?? 0
}
