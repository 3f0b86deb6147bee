/** What the server tells of a small company's cafes and employees, in the server's form. */

const groups = [
  ['terminal', 'Терминал'],
  ['schedule', 'График'],
  ['menu', 'Прайс'],
  ['stock', 'Склад'],
  ['suppliers', 'Поставщики'],
  ['inventory', 'Инвентаризация'],
  ['finance', 'Финансы'],
  ['clients', 'Клиенты'],
  ['loyalty', 'Программа лояльности'],
  ['employees', 'Сотрудники'],
  ['settings', 'Настройки'],
] as const
/**
 * The order matters: permissions cuts this list by position, so 'operation' has to stay last. An
 * action added after it would go to no group, and one added before it would push 'operation' out
 * of the terminal's five.
 */
const actions = [
  ['view', 'Просмотр'],
  ['create', 'Создание'],
  ['update', 'Изменение'],
  ['delete', 'Удаление'],
  ['operation', 'Операции'],
] as const

/**
 * Builds a flat list in which parentId makes the tree: a group has parentId 0, and its actions
 * follow it directly. Ids go in steps of ten, so 'terminal' is 10 with actions 11 to 15, and
 * 'settings', the eleventh, is 110 with 111 to 114. A group has room for nine actions before its
 * ids run into the next group's.
 */
const permissions = groups.flatMap(([group, groupName], at) => {
  const id = 10 * (at + 1)
  // Only the terminal has operations.
  const entries = actions.slice(0, group === 'terminal' ? 5 : 4)
  // flatMap removes one level of arrays, so the group and its actions end up side by side. That
  // gives 56 entries: 11 groups, five actions for the terminal and four for each of the other ten.
  return [
    { id, parentId: 0, name: groupName, description: null, slug: group, sort: at + 1 },
    ...entries.map(([action, name], index) => ({
      id: id + index + 1,
      parentId: id,
      name,
      description: null,
      slug: `${group}_${action}`,
      sort: index + 1,
    })),
  ]
})

/**
 * Picks by the beginning of the slug, so a group's slug brings the group entry and its actions,
 * while a full slug such as 'stock_view' brings one entry. The result keeps the order of
 * permissions, not of the arguments, and an entry that fits several arguments still comes once. A
 * new group whose slug begins with another group's slug would be picked along with it.
 */
function permissionsOf(...slugs: string[]) {
  return permissions
    .filter((permission) => slugs.some((slug) => permission.slug.startsWith(slug)))
    .map(({ id, slug, name }) => ({ id, slug, name }))
}

/**
 * The ids of the three cafes are written out again in the cafeIds of some employees, so a changed
 * id has to be changed there too.
 */
const center = { id: 11, name: 'Лаунж на Центральной' }
const harbour = { id: 12, name: 'Чайная у причала' }
const garden = { id: 15, name: 'Летний сад' }

const manager = { id: 1, name: 'Управляющий', permissions: permissionsOf('') }
/**
 * Three whole groups: six entries of the terminal and five each of the schedule and the clients,
 * 16 in all.
 */
const administrator = {
  id: 2,
  name: 'Администратор',
  permissions: permissionsOf('terminal', 'schedule', 'clients'),
}
/**
 * A single entry, id 15. The terminal's group entry is not included, because its slug is shorter
 * than the prefix asked for.
 */
const waiter = { id: 3, name: 'Официант', permissions: permissionsOf('terminal_operation') }
/**
 * Seven entries: the terminal's six and 'stock_view' with id 41.
 */
const barman = { id: 4, name: 'Бармен', permissions: permissionsOf('terminal', 'stock_view') }
/**
 * Six entries. 'menu_view' (31) comes before the stock's 40 to 44, although it is asked for last.
 */
const cook = { id: 5, name: 'Повар', permissions: permissionsOf('stock', 'menu_view') }

/**
 * Taken from a sample object, whose id and name widen to number and string, so the other cafes fit
 * as well. A field added to center alone makes the others fail the type check.
 */
type Cafe = typeof center
type Role = typeof manager

/**
 * Gives each role the fields that tie it to one cafe. The role is copied, so the same role can be
 * listed under several cafes with a different cafeId, but its permissions array stays shared
 * between the copies. User 101, named as the creator, is the first employee below.
 */
function cafeWithRoles(cafe: Cafe, roles: Role[]) {
  return {
    cafe,
    roles: roles.map((role) => ({
      ...role,
      createdUserId: 101,
      createdAt: '2026-02-02 08:00:00',
      updatedUserId: 101,
      updatedAt: '2026-02-02 08:00:00',
      cafeId: cafe.id,
      cafe,
      salary: [],
    })),
  }
}

/**
 * An employee's place in one cafe. The permissions stand beside the role here, not inside it as in
 * cafeWithRoles.
 */
const work = (cafe: Cafe, { id, name, permissions }: Role) => ({
  cafe,
  role: { id, name },
  permissions,
})

const avatar = '/upload/avatars/default.png'

/**
 * The parts refer to each other: the role that an employee or an invitation has in a cafe is also
 * among the roles listed for that cafe, so harbour has no barman and garden has no cook. Some
 * employees come without cafeIds, and some have null for dob, so a reader of this data has to cope
 * with both.
 */
export const tablesSampleData = {
  employees: [
    {
      userId: 101,
      createdAt: '2026-02-02 07:45:00',
      lastName: 'Орлова',
      firstName: 'Марина',
      middleName: 'Сергеевна',
      fio: 'Орлова Марина Сергеевна',
      dob: '1988-05-14',
      email: 'orlova@example.com',
      phone: '70005550101',
      avatar,
      cafeIds: [11, 12, 15],
      cafes: [work(center, manager), work(harbour, manager), work(garden, manager)],
    },
    {
      userId: 102,
      createdAt: '2026-02-03 10:20:00',
      lastName: 'Белов',
      firstName: 'Артём',
      middleName: 'Игоревич',
      fio: 'Белов Артём Игоревич',
      dob: '1995-11-02',
      email: 'belov@example.com',
      phone: '70005550102',
      avatar,
      cafes: [work(center, administrator), work(garden, barman)],
    },
    {
      userId: 103,
      createdAt: '2026-03-18 21:30:00',
      lastName: 'Ким',
      firstName: 'Лина',
      middleName: '',
      fio: 'Ким Лина',
      dob: null,
      email: 'kim@example.com',
      phone: '70005550103',
      avatar,
      cafes: [work(center, waiter)],
    },
    {
      userId: 104,
      createdAt: '2026-02-20 12:05:00',
      lastName: 'Громов',
      firstName: 'Павел',
      middleName: 'Андреевич',
      fio: 'Громов Павел Андреевич',
      dob: '1990-07-29',
      email: 'gromov@example.com',
      phone: '70005550104',
      avatar,
      cafeIds: [12],
      cafes: [work(harbour, cook)],
    },
    {
      userId: 105,
      createdAt: '2026-04-01 09:00:00',
      lastName: 'Соколова',
      firstName: 'Дарья',
      middleName: 'Олеговна',
      fio: 'Соколова Дарья Олеговна',
      dob: '2001-01-17',
      email: 'sokolova@example.com',
      phone: '70005550105',
      avatar,
      cafes: [work(harbour, waiter)],
    },
    {
      userId: 106,
      createdAt: '2026-04-12 15:40:00',
      lastName: 'Юсупов',
      firstName: 'Тимур',
      middleName: 'Ринатович',
      fio: 'Юсупов Тимур Ринатович',
      dob: '1998-09-08',
      email: 'yusupov@example.com',
      phone: '70005550106',
      avatar,
      cafes: [work(center, barman)],
    },
    {
      userId: 107,
      createdAt: '2026-05-25 06:15:00',
      lastName: 'Лебедева',
      firstName: 'Анна',
      middleName: 'Викторовна',
      fio: 'Лебедева Анна Викторовна',
      dob: null,
      email: 'lebedeva@example.com',
      phone: '70005550107',
      avatar,
      cafeIds: [15],
      cafes: [work(garden, administrator)],
    },
    {
      userId: 108,
      createdAt: '2026-06-30 18:55:00',
      lastName: 'Зайцев',
      firstName: 'Егор',
      middleName: 'Денисович',
      fio: 'Зайцев Егор Денисович',
      dob: '2003-12-21',
      email: 'zaytsev@example.com',
      phone: '70005550108',
      avatar,
      cafes: [work(garden, waiter)],
    },
  ],
  cafes: [
    cafeWithRoles(center, [manager, administrator, waiter, barman, cook]),
    cafeWithRoles(harbour, [manager, administrator, waiter, cook]),
    cafeWithRoles(garden, [manager, administrator, waiter, barman]),
  ],
  invitations: [
    {
      id: 31,
      email: 'newcomer@example.com',
      cafe: center,
      role: { id: 3, name: 'Официант' },
      createdUser: {
        id: 101,
        lastName: 'Орлова',
        firstName: 'Марина',
        middleName: 'Сергеевна',
        fio: 'Орлова Марина Сергеевна',
      },
      createdAt: '2026-07-01 08:10:00',
    },
    {
      id: 32,
      email: 'summer@example.com',
      cafe: garden,
      role: { id: 4, name: 'Бармен' },
      createdUser: {
        id: 102,
        lastName: 'Белов',
        firstName: 'Артём',
        middleName: 'Игоревич',
        fio: 'Белов Артём Игоревич',
      },
      createdAt: '2026-07-02 19:25:00',
    },
  ],
  permissions,
}
