// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest'
import { buildDemonstration } from '../demonstration.ts'
import { startSandbox } from '../testing.ts'

const path = '/api/employees/cafe/1/roles'
let sandbox: Awaited<ReturnType<typeof startSandbox>>
beforeAll(async () => {
  sandbox = await startSandbox()
})
// The tests change roles, jobs and invitations, so each starts from newly built data, while the
// server is started once for all of them.
beforeEach(() => buildDemonstration(undefined, { hasPast: false }))
afterAll(() => sandbox.close())

type Right = { slug: string }
const slugsOf = (rights: Right[]) => rights.map(({ slug }) => slug)

it('passes a changed role on to its people, but for those with rights of their own', async () => {
  const owner = await sandbox.signIn('owner')
  const masseur = (await owner.get(path)).body.roles.find((one: { id: number }) => one.id === 7)
  // Dropping one right makes this person's list differ from the role's, and that difference alone
  // marks it as his own.
  const own = masseur.permissions.filter((one: Right) => one.slug !== 'schedule_view')
  const change = { cafeId: 1, userId: 8, roleId: 7, permissions: own }
  expect((await owner.post('/api/employees/employees/update', change)).status).toBe(200)

  const less = masseur.permissions.filter((one: Right) => one.slug !== 'terminal_booking_update')
  await owner.post(`${path}/update`, { ...masseur, permissions: less })
  // Signs in and reads the profile after the role has changed, so it sees the rights as they are
  // stored by then.
  const rightsOf = async (name: string) => {
    const { body } = await (await sandbox.signIn(name)).get('/api/profile')
    return slugsOf(body.appointment[0].permissions)
  }
  // The first masseur still had the role's rights and gets the shorter list; the second keeps his,
  // including the right that the role has lost.
  expect(await rightsOf('massage')).toEqual(slugsOf(less))
  expect(await rightsOf('massage2')).toEqual(slugsOf(own))
})

it('names the right that a manager can not give, and keeps owners to themselves', async () => {
  const manager = await sandbox.signIn('manager')
  const { body } = await manager.get('/api/employees/employees')
  // The list of all rights is more than the manager has, so giving it must fail.
  const all = { cafeId: 1, userId: 2, roleId: 4, permissions: body.permissions }
  const refused = await manager.post('/api/employees/employees/update', all)
  expect(refused).toMatchObject({ status: 403 })
  expect(refused.body.error.message).toMatch(/«.+»/)
  // With no rights in the request, only the owner's role itself can be the cause of this refusal.
  const asOwner = { ...all, roleId: 1, permissions: [] }
  expect((await manager.post('/api/employees/employees/update', asOwner)).status).toBe(403)
  const removal = { cafeId: 1, userId: 1 }
  expect((await manager.post('/api/employees/employees/delete', removal)).status).toBe(422)
})

it('lets nobody invite others to more than he may do himself, and keeps a role that awaits somebody', async () => {
  const [owner, manager] = [await sandbox.signIn('owner'), await sandbox.signIn('manager')]
  const invite = (roleId: number) =>
    manager.post('/api/employees/employees/invite', { cafeId: 1, roleId, email: 'me@example.com' })
  const { body } = await owner.get(path)
  // Taken by position: the third role has to be the one with id 3, which `invite(3)` uses below.
  const [, , hall] = body.roles
  const more = body.permissions.filter(({ slug }: Right) => slug.startsWith('cafe_settings'))
  // The owner widens the role beyond the manager's own rights, and inviting to it must then fail
  // with a message naming the section.
  await owner.post(`${path}/update`, { ...hall, permissions: [...hall.permissions, ...more] })
  expect((await invite(3)).body.error.message).toContain('Сервисы')
  // Its duties are none of his, and may be laid on others all the same.
  await owner.post(`${path}/update`, hall)
  expect((await invite(3)).status).toBe(200)

  const { id: roleId } = (await owner.post(`${path}/create`, { name: 'Хостес' })).body
  expect((await invite(roleId)).status).toBe(200)
  // Nobody holds the new role yet, so the check for employees passes and the pending invitation is
  // what keeps it. The message tells who was invited.
  const removed = await owner.post(`${path}/delete`, { roleId })
  expect(removed.body.error.message).toContain('me@example.com')
})
