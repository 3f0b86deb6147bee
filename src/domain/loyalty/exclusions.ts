/*
 * Tells whether a loyalty program leaves out a folder or a position of the price list, and
 * switches that. The two kinds stand in separate lists of the program, and the record's own shape
 * picks the list, so equal ids don't clash.
 */
import { sameValue } from '@/core/values'
import type { PriceListFolder, PriceListPosition } from '@/domain/menu/menuNodes'
import type { LoyaltyProgram } from './records'

export type PriceRecord = PriceListFolder | PriceListPosition

export const isFolder = (record: PriceRecord): record is PriceListFolder => 'folderName' in record

export const nameOf = (record: PriceRecord) =>
  isFolder(record) ? record.folderName : record.positionName

const fieldFor = (record: PriceRecord) =>
  isFolder(record) ? 'excludeMenuFolders' : 'excludeMenuPositions'

export function isExcluded(program: LoyaltyProgram, record: PriceRecord): boolean {
  return program[fieldFor(record)].some(({ id }) => sameValue(id, record.id))
}

/** The program leaves a folder or a position out, or no longer does; a folder stands for itself. */
export function toggleExclusion(program: LoyaltyProgram, record: PriceRecord): LoyaltyProgram {
  const field = fieldFor(record)
  const others = program[field].filter(({ id }) => !sameValue(id, record.id))
  // The given program and its list stay unchanged; an excluded record is dropped by its id.
  return { ...program, [field]: isExcluded(program, record) ? others : [...others, record] }
}
