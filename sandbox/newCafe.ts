/*
 * Builds the records of a cafe and puts them into the state. The single builders each add one
 * thing with its defaults, and foundCafe calls them in order to make a cafe that can be worked in:
 * the cafe comes first because the others carry its id, and a role must exist before a job can
 * copy its rights. Ids come from the state's counters, except the owner's role, which has a fixed
 * one.
 */
import { workDayNames } from './data/lookups.ts'
import { permissionCatalogue, rights, slugsBelow } from './data/permissions.ts'
import { equipmentAddress, equipmentPort } from './equipment.ts'
import { personWith } from './people.ts'
import { found } from './rules.ts'
import {
  db,
  nextId,
  now,
  type Cafe,
  type Department,
  type Id,
  type PayRule,
  type Permission,
  type Role,
  type Tile,
  type WorkDay,
} from './state.ts'
import { utcClock } from './zones.ts'

/** What the founder of a cafe tells about it. */
type NewCafe = Pick<
  Cafe,
  | 'ownerId'
  | 'cafeName'
  | 'internalName'
  | 'typeId'
  | 'timezone'
  | 'legalEntityIds'
  | 'phoneCafe1'
  | 'phoneCafe2'
  | 'sumTables'
  | 'address'
>

/**
 * One object shared as a default by roles, so it must not be changed in place; addRole clones it.
 */
export const noPay: PayRule = {
  fixedRateType: null,
  fixedRateAmount: null,
  fixedRate: false,
  salesReward: false,
  reward: [],
  excludesMenu: [],
  excludesMenuFolder: [],
  includesMenuFolder: [],
}

/** Slugs that make their holder explain what he does: duties, which an owner has none of. */
export function isDuty(slug: string): boolean {
  return slug.endsWith('_comment')
}

export function ownerRights(): Permission[] {
  return rights(permissionCatalogue.map(({ slug }) => slug).filter((slug) => !isDuty(slug)))
}

export function workWeek(timezone: string, open: string, close: string): WorkDay[] {
  // Each day gets the same hours, without a break or a rest day. They go through utcClock with the
  // cafe's zone and the present moment rather than being stored as given.
  return workDayNames.map((dayWeek) => ({
    id: nextId('workWeek'),
    dayWeek,
    open: utcClock(open, timezone, now()),
    close: utcClock(close, timezone, now()),
    breakStart: null,
    breakEnd: null,
    isRestDay: 0,
    isTwentyFour: 0,
  }))
}

export function addCafe(given: NewCafe): Cafe {
  // The given values are spread first, so the defaults below would win over a field of the same
  // name. The equipment's port is read once, here: a cafe made before the equipment has started
  // gets the wanted port and keeps it.
  const cafe: Cafe = {
    ...given,
    id: nextId('cafes'),
    addedAt: now(),
    map: { google: '', yandex: '', twogis: '' },
    social: { instagram: '', telegram: '', vk: '' },
    logo: '',
    photos: [],
    description: '',
    booking: 'off',
    bookingUrl: null,
    bookingInformationToClient: {
      tile: { tileNumber: true, tileName: true, seatsAmount: true, departmentName: true },
      employee: {
        avatar: true,
        firstname: true,
        lastname: true,
        roleName: true,
        departmentName: true,
      },
    },
    nfc: {
      isActive: false,
      percoIntegration: false,
      ipAddress: equipmentAddress,
      port: equipmentPort(),
    },
    terminalRules: {
      delPosition: true,
      requiredComment: false,
      timeChange: false,
      periodOfTime: 120,
      round: false,
      discountComment: false,
    },
    billPreview: {
      billHeader: [],
      billFooter: [],
      billFIO: 'no',
      billPrint: 1,
      billPrintQrCodeReview: 1,
      billQrCodeReview: '/upload/qr-code-review-default.png',
      printDeposit: 0,
      depositPrinterId: null,
    },
    depositPrint: {
      enable: false,
      printerId: null,
      ip: equipmentAddress,
      port: String(equipmentPort()),
    },
    isStockNegative: false,
    workWeek: workWeek(given.timezone, '10:00', '22:00'),
  }
  db().cafes.push(cafe)
  return cafe
}

export function addRole(
  cafeId: Id,
  id: Id,
  name: string,
  permissions: Permission[],
  salary: PayRule = noPay,
): Role {
  // Id 1 marks the owner's role and occurs in each cafe founded here, so a role is identified by
  // cafeId and id together. The salary is cloned because otherwise all roles without pay would
  // share the arrays of noPay.
  const role = {
    id,
    cafeId,
    name,
    permissions,
    salary: structuredClone(salary),
    departmentIds: [],
    isCeo: id === 1,
  }
  db().roles.push(role)
  return role
}

export function addJob(userId: Id, role: Role, departmentIds: Id[] = []): void {
  const { cafeId, id: roleId } = role
  // The job gets its own copy of the rights, so changing them for one person leaves the role and
  // its other holders as they were.
  const permissions = structuredClone(role.permissions)
  db().jobs.push({ userId, cafeId, roleId, permissions, departmentIds })
  // Whoever works somewhere has found his way in.
  found(personWith(userId)).isNewUser = false
}

export function addDepartment(
  given: Pick<Department, 'cafeId' | 'name'> & Partial<Department>,
): Department {
  // Unlike in addCafe, the given values come after the defaults and replace them. The id stands
  // last, so it is always a new one, even if the caller passes an id.
  const department: Department = {
    photo: null,
    employeeIds: [],
    status: [],
    tiles: [],
    departmentViews: ['tile', 'list'],
    departmentViewDefault: 'tile',
    legalEntityIds: [],
    allowAddTransactionsCheck: true,
    allowCalculateCheck: true,
    viewOtherAreaTerminal: false,
    viewReportsOtherAreaODDS: false,
    allowReception: false,
    isStatus: false,
    printer: { id: null, ip: equipmentAddress, port: String(equipmentPort()), status: 0 },
    schema: null,
    removedAt: null,
    ...given,
    id: nextId('departments'),
  }
  db().departments.push(department)
  return department
}

export function table(tileNumber: number, value: string, seatsAmount: number): Tile {
  return {
    id: nextId('tiles'),
    tileTypeId: 'table',
    tileNumber,
    value,
    seatsAmount,
    userId: null,
    isVisibleInBooking: true,
  }
}

function addLoyaltyProgram(cafeId: Id, name: string, discount: number): void {
  // The discount decides the kind of program: 0 makes the system's own one, anything above 0 the
  // default. A new cafe thus starts with 5 % as its default.
  db().loyaltyPrograms.push({
    id: nextId('loyaltyPrograms'),
    cafeId,
    name,
    isDefault: discount > 0,
    isSystem: discount === 0,
    isRemoved: false,
    values: {
      description: '',
      unlimited: true,
      periodStart: '',
      periodEnd: '',
      loyaltyType: 'discount',
      discountType: 'fixed',
      discount,
      bonusPercent: 0,
      bonusMaxPayPercent: 0,
      bonusRegister: 0,
      discountConditions: [],
      excludeMenuFolders: [],
      excludeMenuPositions: [],
    },
  })
}

/** A cafe as it starts: one hall, one account, two roles, nothing sold yet. */
export function foundCafe(given: NewCafe): Cafe {
  const cafe = addCafe(given)
  const terminalRights = slugsBelow('terminal').filter((slug) => !isDuty(slug))
  // addRole returns the stored role, from which addJob takes the cafe, the role id and the rights.
  // The administrator's role below is made without a holder.
  addJob(cafe.ownerId, addRole(cafe.id, 1, 'Владелец', ownerRights()))
  addRole(cafe.id, nextId('roles'), 'Администратор', rights(terminalRights))
  addDepartment({
    cafeId: cafe.id,
    name: 'Зал',
    tiles: [1, 2, 3, 4].map((number) => table(number, `Стол ${number}`, 4)),
  })
  // The cafe's first legal entity owns the account; 0 stands in when the founder named none.
  db().accounts.push({
    id: nextId('accounts'),
    cafeId: cafe.id,
    accountName: 'Касса',
    posName: 'Касса',
    legalEntityId: cafe.legalEntityIds[0] ?? 0,
    currencyCode: 'RUB',
    type: 'cash',
    isFiscal: true,
    showInPos: true,
    useInDeposit: false,
    opening: 0,
  })
  addLoyaltyProgram(cafe.id, 'Без скидки', 0)
  addLoyaltyProgram(cafe.id, 'Скидка 5 %', 5)
  return cafe
}
