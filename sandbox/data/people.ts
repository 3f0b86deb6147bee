/*
 * Fills the database with people, the roles and jobs of cafe 1, a month and a half of worker
 * shifts, and the invitations and news. People come first, since jobs refer to them by id;
 * fillDuty then reads those jobs to decide who works, and fillMessages looks up a role of cafe 3.
 * Ids come from running counters, so the order of the lists decides who is who, and numbers
 * written out elsewhere, such as user 5 or role 4, depend on it. Shift times are all counted from
 * shiftStart.
 */
import { drawnInitials, drawnShape, type Shape } from '../drawings.ts'
import { addJob, addRole, noPay, ownerRights } from '../newCafe.ts'
import { db, nextId, type Id, type PayRule } from '../state.ts'
import { rights, slugsBelow } from './permissions.ts'

const hour = 3600_000
const day = 24 * hour

/** In the order of their ids, from 1. */
const names: [mail: string, lastName: string, firstName: string, middleName: string][] = [
  ['owner', 'Орлова', 'Марина', 'Сергеевна'],
  ['waiter', 'Белов', 'Илья', 'Андреевич'],
  ['manager', 'Зимина', 'Ольга', 'Павловна'],
  ['hall', 'Крылов', 'Денис', 'Олегович'],
  ['bar', 'Савина', 'Анна', 'Игоревна'],
  ['cook', 'Титов', 'Роман', 'Викторович'],
  ['massage', 'Лисина', 'Вера', 'Дмитриевна'],
  ['massage2', 'Дроздов', 'Павел', 'Ильич'],
  ['newcomer', 'Новикова', 'Дарья', 'Олеговна'],
  ['river', 'Громов', 'Пётр', 'Ильич'],
]

/**
 * New people belong at the end of the list: one inserted earlier would shift the ids that jobs,
 * duty and invitations name.
 */
export function fillPeople(): void {
  for (const [mail, lastName, firstName, middleName] of names) {
    const id = nextId('people')
    // The id also ends the phone number, padded to four digits (2 becomes 0002), which keeps the
    // numbers distinct.
    db().people.push({
      id,
      firstName,
      middleName,
      lastName,
      email: `${mail}@example.com`,
      phone: `7000555${String(id).padStart(4, '0')}`,
      password: 'sandbox1',
      isConfirmed: true,
      isPhoneRequested: false,
      avatar: drawnInitials(`${lastName} ${firstName}`),
      timezone: 'Europe/Moscow',
      canCreateNewCafe: id === 1 || id === 10,
      isNewUser: id === 9,
      isRemoved: false,
    })
  }
}

/**
 * Groups need not be listed, because rights adds them: terminal_operation_client_add brings
 * terminal_operation and terminal along.
 */
const waiter = [
  'terminal_operation_client_add',
  'terminal_operation_price_add',
  'terminal_operation_sale_move',
  'terminal_operation_customer_move',
  'terminal_booking_view',
  'terminal_tab_clients_view',
  'schedule_view',
]
const stockKeeper = ['stock_view', 'stock_balances', 'inventory_view', 'inventory_update']

/**
 * Taken out of the owner's rights. This works for slugs without children; a group left out here
 * would return through rights as the parent of any child that stays.
 */
const managerLacks = [
  'employees_roles_create',
  'employees_roles_update',
  'employees_roles_delete',
  'cafe_settings_services',
]
/**
 * Added to the owner's rights. By their names in the catalogue they demand a comment, so they bind
 * the manager more than they permit.
 */
const managerDuties = [
  'terminal_operation_dangerous_receipt_delete_comment',
  'terminal_operation_dangerous_receipt_sale_delete_comment',
]

function perShift(fixedRateAmount: number): PayRule {
  return { ...noPay, fixedRate: true, fixedRateType: 'per_shift', fixedRateAmount }
}

/**
 * Gives only the reward part of a rule, so it must be spread after noPay or perShift to replace
 * their values. The waiter's steps [0, 3] and [8000, 5] mean 3 percent from 0 and 5 percent from
 * 8000; only the first step is undeletable.
 */
function percents(...steps: [fromSum: number, amount: number][]) {
  return {
    salesReward: true,
    reward: steps.map(([fromSum, amount], index) => ({
      _id: index + 1,
      type: 'shift',
      fromSum,
      amount,
      amountType: 'percent',
      _new: false,
      _isValid: true,
      _undeletable: index === 0,
    })),
  }
}

/**
 * Both ends are included, so 2 to 10 gives nine ids; a last id below the first gives an empty
 * list.
 */
function idsBetween(first: Id, last: Id): Id[] {
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
}

/** A share of massages alone: everything else of the price list is left out. */
const massagePay: PayRule = {
  ...noPay,
  ...percents([0, 40]),
  excludesMenuFolder: [...idsBetween(2, 10), 12],
  excludesMenu: [...idsBetween(101, 129), ...idsBetween(133, 136)],
  includesMenuFolder: [{ id: 11, amount: null, amountType: 'percent' }],
}

/** Roles and jobs of cafe 1. */
export function fillStaff(): void {
  // A slug that occurs twice does no harm, since rights goes through the catalogue and takes each
  // record once.
  const managerRights = [...ownerRights().map(({ slug }) => slug), ...managerDuties].filter(
    (slug) => !managerLacks.includes(slug),
  )
  const hallSlugs = [
    ...slugsBelow('terminal'),
    'schedule_view',
    'schedule_update',
    'marketing_clients_view',
    'marketing_clients_create',
    'marketing_clients_update_delete',
  ]
  const barSlugs = [
    ...waiter,
    ...stockKeeper,
    'terminal_operation_receipt_pay',
    'terminal_operation_price_stock_amount',
  ]
  const cookSlugs = [
    'terminal_operation',
    ...stockKeeper,
    'receipt_of_goods_view',
    'receipt_of_goods_writeoff',
  ]
  const hourly: PayRule = {
    ...noPay,
    fixedRate: true,
    fixedRateType: 'per_hour',
    fixedRateAmount: 180,
  }
  // The order sets the ids: after the owner's role the waiter's is the fourth made here, and an
  // invitation in fillMessages names role 4.
  const roles: [
    name: string,
    slugs: string[],
    pay: PayRule,
    jobs: [userId: Id, department: Id][],
  ][] = [
    ['Управляющий', managerRights, perShift(2600), [[3, 1]]],
    ['Администратор зала', hallSlugs, hourly, [[4, 1]]],
    ['Официант', waiter, { ...perShift(1500), ...percents([0, 3], [8000, 5]) }, [[2, 1]]],
    ['Бармен', barSlugs, perShift(1900), [[5, 3]]],
    ['Повар', cookSlugs, perShift(2300), [[6, 4]]],
    [
      'Массажист',
      [...waiter, 'terminal_booking_update'],
      massagePay,
      [
        [7, 5],
        [8, 5],
      ],
    ],
  ]
  addJob(1, addRole(1, nextId('roles'), 'Владелец', ownerRights()))
  for (const [name, slugs, pay, jobs] of roles) {
    // Each role gets its own copies from rights, so changing one role's permissions leaves the
    // others as they are.
    const role = addRole(1, nextId('roles'), name, rights(slugs), pay)
    for (const [userId, department] of jobs) addJob(userId, role, [department])
  }
}

/** Who works on a day, counted from today: two days on, two days off. Today the barman stands in. */
function isOnDuty(userId: Id, dayNumber: number): boolean {
  // The remainder of a negative number is negative in JavaScript, hence the added 4: user 2 three
  // days ago gives -1, then 3, which is on duty. User 5 today gives 1, a day off, and works only
  // by the exception.
  return (((userId + dayNumber) % 4) + 4) % 4 >= 2 || (userId === 5 && dayNumber === 0)
}

/** The shifts of the last 30 days, today's, and what is planned for two weeks. */
export function fillDuty(): void {
  const { shiftStart, cafeShifts, workerShifts, jobs } = db()
  // The owner has a job but no shifts.
  const staff = jobs.filter((job) => job.cafeId === 1 && job.userId !== 1)
  for (let dayNumber = -30; dayNumber <= 14; dayNumber += 1) {
    const start = shiftStart + dayNumber * day
    const end = start + 11 * hour
    const isPast = dayNumber < 0
    // Past shifts are 401 to 430, today's is 431 and future days have none. The history of sales
    // finds a day's crew by the same 431, so both must change together.
    const cafeShiftId = dayNumber > 0 ? null : 431 + dayNumber
    if (cafeShiftId) {
      cafeShifts.push({
        id: cafeShiftId,
        cafeId: 1,
        startedAt: start,
        endedAt: isPast ? end : null,
        openedBy: 3,
      })
    }
    for (const { userId, departmentIds } of staff.filter((job) =>
      isOnDuty(job.userId, dayNumber),
    )) {
      // The waiter and the barman have yet to open their shifts today.
      const hasCome = isPast || (dayNumber === 0 && userId !== 2 && userId !== 5)
      // A shift nobody has come to keeps only its planned times; the cafe shift and opening time
      // stay null together.
      workerShifts.push({
        id: nextId('workerShifts'),
        cafeId: 1,
        userId,
        departmentId: departmentIds[0] ?? 0,
        plannedStart: start,
        plannedEnd: end,
        cafeShiftId: hasCome ? cafeShiftId : null,
        openedAt: hasCome ? start : null,
        closedAt: isPast ? end : null,
      })
    }
  }
}

export function fillMessages(): void {
  const { invitations, news, roles, shiftStart } = db()
  // The roles of cafe 3 have to exist by now, otherwise the invitation gets role 0.
  const administrator = roles.find((role) => role.cafeId === 3 && role.id !== 1)
  // The addresses repeat those made in fillPeople for users 1 and 9, so the two must stay in step.
  invitations.push(
    {
      id: nextId('invitations'),
      noticeId: 51,
      email: 'owner@example.com',
      fromUserId: 10,
      cafeId: 3,
      roleId: administrator?.id ?? 0,
      departmentId: 0,
      createdAt: shiftStart - day,
    },
    {
      id: nextId('invitations'),
      noticeId: 52,
      email: 'newcomer@example.com',
      fromUserId: 1,
      cafeId: 1,
      roleId: 4,
      departmentId: 1,
      createdAt: shiftStart - 2 * hour,
    },
  )
  const items: [daysAgo: number, image: Shape, header: string, text: string, points: string[]][] = [
    [
      2,
      'tables',
      'Схема зала в терминале',
      'Расставьте столы на плане зала: терминал покажет, какие из них заняты.',
      ['Настройки, Терминал, отдел, Схема зала', 'Круглые и прямоугольные столы', 'Время и сумма'],
    ],
    [
      9,
      'coins',
      'Депозиты клиентов',
      'Клиент может внести деньги заранее и расплачиваться ими в любой день.',
      ['Пополнение в терминале и в карточке клиента', 'Печать квитанции'],
    ],
    [
      30,
      'cup',
      'Добро пожаловать',
      'С чего начать работу с заведением:',
      ['Заполните профиль', 'Соберите прайс-лист', 'Пригласите сотрудников'],
    ],
  ]
  for (const [daysAgo, image, header, text, points] of items) {
    // The item from exactly 30 days ago counts as read, those from 2 and 9 days ago as unread.
    news.push({
      id: nextId('news'),
      image: drawnShape(image, header),
      at: shiftStart - daysAgo * day,
      isUnread: daysAgo < 30,
      header,
      previewText: `<p>${text}</p><ul>${points.map((point) => `<li>${point}</li>`).join('')}</ul>`,
    })
  }
}
