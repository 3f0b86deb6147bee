/*
 * Handles a person's account from registration to removal. entrance holds the routes that work
 * before signing in, session those that need the caller. A login creates a sign-in record and
 * giveTokens puts tokens into it; logout, a new password and removal end access by setting
 * hasEnded on such records, which stay in the state. Letters carry the one-time codes that confirm
 * an e-mail or allow a new password. The signed-in routes also change the profile, answer
 * invitations and give out the realtime tokens.
 */
import { randomUUID } from 'node:crypto'
import type { Request, Router } from 'express'
import { timezones } from '../data/lookups.ts'
import { keepPicture } from '../files.ts'
import { listOf, textOf } from '../forms.ts'
import { addJob } from '../newCafe.ts'
import {
  avatarOf,
  endInvitations,
  fullName,
  jobsOf,
  personWith,
  renewDepartmentStaff,
  roleOf,
  shortName,
  staffOf,
} from '../people.ts'
import { channelTokens, connectionToken } from '../realtime.ts'
import { caller, callerSignIn, found, isSame, refuse, timeText } from '../rules.ts'
import {
  db,
  habit,
  nextId,
  now,
  type Id,
  type Invitation,
  type Job,
  type Letter,
  type Person,
  type SignIn,
} from '../state.ts'
import { phoneChange } from './phoneChange.ts'
import { cafeReference, dismiss } from './workers.ts'

/**
 * In seconds, as the client gets it in expiresIn; expiresAt is in milliseconds, so 1800 becomes 1
 * 800 000 there.
 */
const accessSeconds = 1800
const recoveryHours = 24

function giveTokens(signIn: SignIn) {
  const accessToken = randomUUID()
  const refreshToken = randomUUID()
  // Expired access tokens are dropped whenever new ones are given, so that the list doesn't keep
  // growing, while those of other windows that still run stay.
  signIn.accessTokens = signIn.accessTokens.filter(({ expiresAt }) => expiresAt > now())
  signIn.accessTokens.push({ token: accessToken, expiresAt: now() + accessSeconds * 1000 })
  // Two windows share one sign-in, so the earlier refresh tokens stay good.
  signIn.refreshTokens.push(refreshToken)
  return { accessToken, refreshToken, expiresIn: accessSeconds }
}

/**
 * The sign-in given as kept is spared by identity, so it has to be the very object from the state,
 * not a copy.
 */
function endSignIns(userId: Id, kept?: SignIn): void {
  for (const signIn of db().signIns) {
    if (signIn.userId === userId && signIn !== kept) signIn.hasEnded = true
  }
}

/** Whoever knew the former password, or holds a link to set another one, is out. */
function setPassword(person: Person, password: string, kept?: SignIn): void {
  person.password = password
  // This uses up every recovery letter of the person, the one just followed included, so the
  // recovery route needn't mark its letter itself.
  for (const letter of db().letters) {
    if (letter.userId === person.id && letter.kind === 'recovery') letter.isUsed = true
  }
  endSignIns(person.id, kept)
}

function personByEmail(email: unknown): Person | undefined {
  const wanted = textOf(email).toLowerCase()
  // Removed people are passed over, so their address can be registered again.
  return db().people.find((one) => !one.isRemoved && one.email.toLowerCase() === wanted)
}

/**
 * A caller without a second field leaves repeated out, and it then equals the password. The
 * default also steps in for undefined, so a route that does have the field must pass ?? '' or a
 * form without it would count as repeated correctly.
 */
function checkPassword(password: unknown, repeated: unknown = password): string {
  if (typeof password !== 'string' || password.length < 5) {
    refuse(422, 'Пароль должен быть не короче 5 символов')
  }
  if (password !== repeated) refuse(422, 'Пароли не совпадают')
  return password
}

function checkName(name: unknown, message: string): string {
  return textOf(name) || refuse(422, message)
}

/** Nothing is really sent: the letter is kept, and its link stands on the console. */
function sendLetter(req: Request, person: Person, kind: Letter['kind']): void {
  const code = randomUUID()
  const page = kind === 'confirm' ? 'email-confirm' : 'recovery'
  const link = `#/auth/${page}/${code}`
  const letter = { email: person.email, kind, code, link, userId: person.id }
  db().letters.push({ ...letter, sentAt: now(), isUsed: false })
  console.log(`Letter to ${person.email}: http://${req.headers.host}/${link}`)
}

function liveLetter(kind: Letter['kind'], code: unknown): Letter | undefined {
  // A confirming letter has no time limit, as its sentAt is compared with 0; a recovery letter
  // lasts 24 * 3600_000 = 86 400 000 ms.
  const oldest = kind === 'recovery' ? now() - recoveryHours * 3600_000 : 0
  return db().letters.find(
    (one) => one.kind === kind && one.code === code && !one.isUsed && one.sentAt >= oldest,
  )
}

/** What needs no access token. */
export function entrance(api: Router): void {
  api.post('/auth/login', (req, res) => {
    const { email, password } = req.body
    const person = personByEmail(email)
    // An unknown address and a wrong password get the same answer; that the e-mail isn't confirmed
    // is told only to somebody who gave the right password.
    if (!person || person.password !== password) refuse(401, 'Неверный e-mail или пароль')
    if (!person.isConfirmed) refuse(403, 'Подтвердите e-mail по ссылке из письма')
    const signIn = { userId: person.id, accessTokens: [], refreshTokens: [], hasEnded: false }
    db().signIns.push(signIn)
    res.json(giveTokens(signIn))
  })

  api.post('/auth/refresh-token', (req, res) => {
    const { refreshToken } = req.body
    const signIn = db().signIns.find(
      (one) => !one.hasEnded && one.refreshTokens.includes(refreshToken),
    )
    // The habit refusedRenewal replaces the status of a refused renewal; without it the answer is
    // 400.
    const status = Number(habit('refusedRenewal') ?? 400)
    res.json(giveTokens(signIn ?? refuse(status, 'Войдите в систему')))
  })

  api.post('/auth/register', (req, res) => {
    const { firstName, middleName, lastName, email, phone, password, passwordConfirm } = req.body
    if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(textOf(email))) refuse(422, 'Укажите верный e-mail')
    if (personByEmail(email)) refuse(422, 'Этот e-mail уже зарегистрирован')
    // The checks run in the order of these fields and nextId stands last, so a refused form stops
    // before an id is drawn or a person stored.
    const person: Person = {
      firstName: checkName(firstName, 'Укажите имя'),
      middleName: textOf(middleName),
      lastName: checkName(lastName, 'Укажите фамилию'),
      email: textOf(email),
      phone: textOf(phone).replace(/\D/g, ''),
      password: checkPassword(password, passwordConfirm ?? ''),
      isConfirmed: false,
      isPhoneRequested: false,
      avatar: '',
      timezone: 'Europe/Moscow',
      canCreateNewCafe: false,
      isNewUser: true,
      isRemoved: false,
      id: nextId('people'),
    }
    db().people.push(person)
    sendLetter(req, person, 'confirm')
    res.json({})
  })

  api.get('/auth/email-confirm/:code', (req, res) => {
    const letter = found(liveLetter('confirm', req.params.code), 'Ссылка недействительна')
    letter.isUsed = true
    found(personWith(letter.userId)).isConfirmed = true
    res.json({})
  })

  api.post('/auth/recovery', (req, res) => {
    const person = personByEmail(req.body.email)
    if (person) sendLetter(req, person, 'recovery')
    // The same answer for every address: it must not tell who has an account.
    res.json({})
  })

  api.get('/auth/recovery/:code', (req, res) => {
    // Only asks whether the link still works; the letter isn't used up until a new password is
    // set.
    res.json({ status: Boolean(liveLetter('recovery', req.params.code)) })
  })

  api.post('/auth/recovery/:code/confirm', (req, res) => {
    const letter = found(liveLetter('recovery', req.params.code), 'Ссылка недействительна')
    const { password, passwordConfirm } = req.body
    const person = found(personWith(letter.userId))
    // checkPassword runs before setPassword is entered, so after a refused password the link still
    // works. No sign-in is kept here: the person has to log in anew in every window.
    setPassword(person, checkPassword(password, passwordConfirm ?? ''))
    // The letter has reached him: the one of the registration may have been lost.
    person.isConfirmed = true
    res.json({})
  })

  api.get('/auth/timezone', (_req, res) => {
    res.json(timezones)
  })
}

function appointment(job: Job) {
  // The role may be missing; the job is then shown with an empty name and isCeo false instead of
  // failing.
  const role = roleOf(job)
  const name = role?.name ?? ''
  const cafeName = db().cafes.find((cafe) => cafe.id === job.cafeId)?.cafeName ?? ''
  return {
    id: job.roleId,
    name,
    cafeId: job.cafeId,
    cafe: { id: job.cafeId, name: cafeName, cafeName },
    type: { name },
    permissions: job.permissions,
    departments: db()
      .departments.filter((one) => !one.removedAt && job.departmentIds.includes(one.id))
      .map((one) => ({ id: one.id, name: one.name })),
    salary: role?.salary,
    isCeo: role?.isCeo ?? false,
  }
}

function profile(person: Person) {
  const appointments = jobsOf(person.id).map(appointment)
  return {
    id: person.id,
    userId: person.id,
    firstName: person.firstName,
    lastName: person.lastName,
    middleName: person.middleName,
    initials: shortName(person),
    groupName: appointments[0]?.name ?? '',
    email: person.email,
    phone: person.phone,
    phoneSmsConfirm: person.isPhoneRequested,
    avatar: avatarOf(person),
    timezone: person.timezone,
    canCreateNewCafe: person.canCreateNewCafe,
    isNewUser: person.isNewUser,
    appointment: appointments,
  }
}

/**
 * True only when the cafe has exactly one head and that is this person: with two heads either may
 * go, and somebody who isn't a head gets false.
 */
function isOnlyHead(person: Person, cafeId: Id): boolean {
  const heads = staffOf(cafeId).filter(({ role }) => role?.isCeo)
  return heads.length === 1 && heads[0]?.person === person
}

function removeAccount(person: Person): void {
  const jobs = jobsOf(person.id)
  // All jobs are checked before anything changes. A refusal over the second cafe must not leave
  // the person already dismissed from the first.
  if (jobs.some((job) => isOnlyHead(person, job.cafeId))) {
    refuse(422, 'Сначала передайте организацию другому владельцу')
  }
  person.isRemoved = true
  jobs.forEach(dismiss)
  endSignIns(person.id)
}

function invitationsFor(person: Person): Invitation[] {
  // Invitations belong to an address, not to an account, so one written before the registration is
  // found too, whatever the case of its letters.
  const email = person.email.toLowerCase()
  return db().invitations.filter((one) => one.email.toLowerCase() === email)
}

function acceptInvitation(person: Person, { cafeId, roleId, departmentId }: Invitation): void {
  // Refused before the job is added if the role no longer exists in that cafe.
  const role = found(db().roles.find((one) => one.cafeId === cafeId && one.id === roleId))
  addJob(person.id, role, departmentId ? [departmentId] : [])
  endInvitations(person, cafeId)
  renewDepartmentStaff(cafeId)
}

export function session(api: Router): void {
  api.get('/auth/logout', (_req, res) => {
    callerSignIn(res).hasEnded = true
    res.json({})
  })

  api.get('/profile', (_req, res) => {
    res.json(profile(caller(res)))
  })

  api.post('/profile/update', (req, res) => {
    const { firstName, middleName, lastName, timezone } = req.body
    const changes = {
      firstName: checkName(firstName, 'Укажите имя'),
      middleName: textOf(middleName),
      lastName: checkName(lastName, 'Укажите фамилию'),
    }
    const zone = textOf(timezone)
    if (zone && !timezones.some((one) => one.timezone === zone)) {
      refuse(422, 'Неизвестный часовой пояс')
    }
    // Without a zone the last argument is an empty string, which Object.assign passes over, so the
    // stored zone stays.
    Object.assign(caller(res), changes, zone && { timezone: zone })
    res.json({})
  })

  api.post('/profile/password-change', (req, res) => {
    const { currentPassword, newPassword } = req.body
    const person = caller(res)
    if (person.password !== currentPassword) refuse(422, 'Неверный текущий пароль')
    // The sign-in that makes the change is kept; all others of the person end.
    setPassword(person, checkPassword(newPassword), callerSignIn(res))
    res.json({})
  })

  phoneChange(api)

  api.post('/profile/upload-photo', (req, res) => {
    caller(res).avatar = keepPicture(req.body.avatar)
    res.json({})
  })

  api.post('/profile/suicide', (_req, res) => {
    removeAccount(caller(res))
    res.json({})
  })

  api.get('/infopanel', (_req, res) => {
    const person = caller(res)
    res.json({
      newUser: person.isNewUser,
      phone: person.phone,
      phoneSmsConfirm: person.isPhoneRequested,
      invite: invitationsFor(person).map(({ id, noticeId, fromUserId, cafeId, roleId }) => {
        const host = personWith(fromUserId)
        const role = db().roles.find((one) => one.cafeId === cafeId && one.id === roleId)
        return {
          id: noticeId,
          inviteId: id,
          fio: fullName(host),
          email: host?.email ?? '',
          cafe: cafeReference(found(db().cafes.find((cafe) => cafe.id === cafeId))),
          role: { id: roleId, name: role?.name ?? '' },
        }
      }),
      review: [],
      news: db()
        .news.toSorted((a, b) => b.at - a.at)
        .map(({ id, image, at, isUnread, header, previewText }) => ({
          id,
          image,
          date: timeText(at),
          active: isUnread ? 1 : 0,
          header,
          previewText,
        })),
    })
  })

  api.post('/infopanel/invite', (req, res) => {
    const { id, status } = req.body
    const person = caller(res)
    // Searched among the caller's own invitations only, so another person's id is simply not
    // found.
    const invitation = found(
      invitationsFor(person).find((one) => isSame(one.id, id)),
      'Приглашение не найдено',
    )
    if (status !== 'accept' && status !== 'decline') refuse(422, 'Неизвестный ответ')
    if (status === 'accept') {
      // A refusal here or above ends the request before the removal below, so the invitation stays
      // open.
      if (jobsOf(person.id).some((job) => job.cafeId === invitation.cafeId)) {
        refuse(409, 'Вы уже работаете в этом заведении')
      }
      acceptInvitation(person, invitation)
    }
    db().invitations = db().invitations.filter((one) => one !== invitation)
    res.json({})
  })

  api.post('/infopanel/phone-confirm', (req, res) => {
    if (textOf(req.body.phone).replace(/\D/g, '').length < 11) {
      refuse(422, 'Укажите телефон полностью')
    }
    caller(res).isPhoneRequested = true
    res.json({})
  })

  api.get('/ws/token', (_req, res) => {
    res.json({ token: connectionToken(callerSignIn(res)) })
  })

  api.post('/ws/refresh', (_req, res) => {
    res.json({ token: connectionToken(callerSignIn(res)) })
  })

  api.post('/ws/subscribe', (req, res) => {
    const { client, channels } = req.body
    const names = listOf(channels).map(textOf)
    res.json({ channels: channelTokens(callerSignIn(res), textOf(client), names) })
  })
}
