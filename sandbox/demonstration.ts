import { budgetPayments } from './budget.ts'
import { fillFirstCafe, fillLegalEntities, fillOtherCafes } from './data/cafes.ts'
import { fillFloor } from './data/floor.ts'
import { fillDuty, fillMessages, fillPeople, fillStaff } from './data/people.ts'
import { permissionCatalogue } from './data/permissions.ts'
import { goodsDocuments } from './goods.ts'
import { renewDepartmentStaff } from './people.ts'
import { readTime } from './rules.ts'
import { countFrom, db, emptyState, now, replaceState, setClock } from './state.ts'

const halfHour = 1800_000

/** The clock of the first start; a fixed one makes tests independent of the hour. */
const startTime = process.env.SANDBOX_NOW ? readTime(process.env.SANDBOX_NOW) : undefined

/**
 * Makes the whole demonstration anew; `time` sets the clock, which then goes on from there. Who
 * looks at today alone does without the receipts of the days before.
 */
export function buildDemonstration(time?: number, { hasPast = true } = {}): void {
  const isFirst = !db().people.length
  const start = time ?? (isFirst ? startTime : undefined)
  if (start !== undefined) setClock(start)

  // Open sockets still hold on to theirs.
  for (const signIn of db().signIns) signIn.hasEnded = true
  const state = emptyState()
  // Three hours ago the cafe shift was opened; everything else counts from it.
  state.shiftStart = Math.floor((now() - 6 * halfHour) / halfHour) * halfHour
  state.permissions = permissionCatalogue
  replaceState(state)

  fillPeople()
  fillLegalEntities()
  fillFirstCafe()
  fillStaff()
  fillOtherCafes()
  for (const { id } of db().cafes) renewDepartmentStaff(id)
  fillDuty()
  fillMessages()
  countFrom('cafeShifts', 431)
  countFrom('notices', 52)
  fillFloor(hasPast)
  if (hasPast) {
    // Finance reads what was bought and paid before anybody looks at the goods or the salaries.
    goodsDocuments()
    budgetPayments()
  }
}
