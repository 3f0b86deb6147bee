import { parseDecimal } from '@/core/format/numbers'
import { onDevice } from '@/core/onDevice'
import type { InventoryRecord } from './records'

type Source = Partial<InventoryRecord>

const isNull = ({ invAmount }: { invAmount?: unknown }) => parseDecimal(invAmount) === null

/**
 * What nobody has counted is null for some servers, and 0 for others. Taken for a count, that 0 would
 * write the goods off; so it is one only where the server has shown the difference.
 */
const tellsUncounted = onDevice<true>('uncounted is null')

/**
 * A new inventory shows it. Once somebody has saved, a null may be what his client has sent, though the
 * server begins with 0.
 */
export function learnZeros(records: readonly Source[]): void {
  const isNew = ({ invDetail }: Source) => Boolean(invDetail?.length) && invDetail!.every(isNull)
  if (records.some(isNew)) tellsUncounted.write(true)
}

/** An inventory ends when all is counted. */
export const isZeroCounted = ({ dateEnd, invDetail }: Source): boolean =>
  Boolean(dateEnd || invDetail?.some(isNull) || tellsUncounted.read())
