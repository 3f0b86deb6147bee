/*
 * Checks which name a chosen register shows, given a service that knows only id 1.
 */
import { expect, test } from 'vitest'
import { makeEntityPrinter } from '@/domain/printing/entityPrinter'
import { namedDevices } from './namedDevices'

const devices = [{ id: 1, name: 'Касса, новая' }]

// An unknown id 2 keeps its name, 0 means no register, and a phone's printer comes back untouched.
test.each([
  ['that was renamed', 'web', 1, 'Касса, новая'],
  ['that the service does not know', 'web', 2, 'Касса'],
  ['that was given up', 'web', 0, ''],
  ['of a phone', 'phone', 1, 'Касса'],
])('a register %s', (_, platform, kkmFiscalId, name) => {
  const printer = makeEntityPrinter({ platform, kkmFiscalId, kkmFiscalName: 'Касса' })
  expect(namedDevices(printer, devices).kkmFiscalName).toBe(name)
})
