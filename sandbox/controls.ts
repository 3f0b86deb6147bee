import express, { Router } from 'express'
import { buildDemonstration } from './demonstration.ts'
import { registerFloorControls } from './floorControls.ts'
import { textOf } from './forms.ts'
import { found, isSame, isYes, readTime, refuse } from './rules.ts'
import { db, now, setClock } from './state.ts'

/** For people and tests: what the client never calls. */
export const controls = Router()

controls.use((req, _res, next) => {
  // Another site's page can send a form here, but no JSON.
  if (req.method === 'POST' && !req.is('application/json')) {
    refuse(415, 'Нужен Content-Type: application/json')
  }
  next()
})
controls.use(express.json({ limit: '5mb' }), (req, _res, next) => {
  req.body ??= {}
  next()
})

controls.post('/reset', (req, res) => {
  const { now: start } = req.body
  buildDemonstration(start ? readTime(start) : undefined)
  res.json({})
})

/** Hours of a night, for tests that can't wait for them. */
controls.post('/clock', (req, res) => {
  setClock(now() + Number(req.body.minutes) * 60_000)
  res.json({})
})

controls.post('/owner', (req, res) => {
  found(db().people.find((one) => isSame(one.id, req.body.userId))).canCreateNewCafe = true
  res.json({})
})

controls.get('/requests', (_req, res) => {
  res.json(db().requests)
})

controls.delete('/requests', (_req, res) => {
  db().requests = []
  res.json({})
})

controls.post('/next', (req, res) => {
  const { method, path, status, message, delay, times, after } = req.body
  if (!textOf(method) || !textOf(path)) refuse(422, 'Нужны method и path')
  db().faults.push({
    method: textOf(method).toUpperCase(),
    path: textOf(path),
    // 0 cuts the line.
    status: status === undefined || status === null ? undefined : Number(status),
    message: textOf(message) || 'Произошла ошибка',
    delay: Number(delay ?? 0),
    times: Number(times ?? 1),
    isAfter: isYes(after),
  })
  res.json({})
})

controls.post('/expire', (req, res) => {
  const { refresh } = req.body
  for (const signIn of db().signIns) {
    signIn.accessTokens = []
    if (refresh) signIn.refreshTokens = []
  }
  res.json({})
})

/** A server that says the same in other words, until the next reset. */
controls.post('/speech', (_req, res) => {
  db().speaksFreely = true
  res.json({})
})

/** Another way to answer than the hardest one, until the next reset: { name: form }. */
controls.post('/habits', (req, res) => {
  Object.assign(db().habits, req.body)
  res.json({})
})

controls.get('/letters', (_req, res) => {
  res.json(
    db().letters.map(({ email, kind, code, link }) => ({ address: email, kind, code, link })),
  )
})

registerFloorControls(controls)
