/*
 * Checks how records are built from partial input and how they are turned into the form of a save.
 * The make functions fill the gaps and copy nested lists; the form functions then give flat
 * entries with bracketed keys and text values. The tests compare those entries by key, so a
 * renamed key or another way of writing null breaks them.
 */
import { describe, expect, it } from 'vitest'
import { folderForm, positionForm } from './forms'
import { makeMenuFolder, makeMenuPosition } from '@/domain/menu/priceList'

describe('a price-list record', () => {
  it('takes its defaults where the answer says nothing, 0 or null', () => {
    // The zeros give way to the defaults 1, 100 and 1. `visible` is another case: makeMenuPosition
    // sets it to true whatever the source says.
    const bare = { parentFolderId: 0, amountInPercent: 0, unitId: 0, visible: false, photo: null }
    expect(makeMenuPosition(bare)).toMatchObject({
      parentFolderId: 1,
      parentId: 1,
      priceTypeId: 2,
      amountInPercent: 100,
      unitId: 1,
      visible: true,
      photo: null,
      _inventoryType: 'position',
    })
  })

  it('shares no list with the one it is copied from', () => {
    const stored = makeMenuPosition({
      positionName: 'Чай',
      departmentId: [3],
      barcode: [{ value: '012' }] as never,
      priceTimeRange: [{ priceTime: [{ price: 5 }] }] as never,
    })
    const draft = makeMenuPosition(stored)
    draft.departmentId.push(4)
    draft.barcode[0]!.value = '99'
    draft.priceTimeRange[0]!.priceTime[0]!.price = 7
    expect(stored.departmentId).toEqual([3])
    expect(stored.barcode[0]!.value).toBe('012')
    expect(stored.priceTimeRange[0]!.priceTime[0]!.price).toBe(5)
    // `barcodeIds` was taken when the draft was built, so it still holds '012' although the
    // barcode itself now reads '99'.
    expect(draft).toMatchObject({ name: 'Чай', barcodeIds: ['012'] })
  })
})

describe('the form of a save', () => {
  it('writes a position out in the order and with the keys that the server reads', () => {
    const position = makeMenuPosition({
      id: 7,
      departmentId: [3, 0],
      stockWriteOff: [{ stockId: 2, amount: 1.5, name: 'Чай', departmentId: null }] as never,
      priceTimeRange: [{ timeRangeStart: '07:00', priceTime: [{ price: 5 }] }] as never,
      barcode: [{ barcodeTypeId: 1, value: '012' }] as never,
      departmentAmount: [{ departmentId: 3, amount: 4 }],
    })
    // 'null' is written for the amounts and ids that are null, while `timeRangeEnd` was filled
    // with an empty text and stays empty.
    const form = Object.fromEntries(positionForm(position))
    expect(form).toMatchObject({
      id: '7',
      'stockWriteOff[0][amount]': '1.5',
      'stockWriteOff[0][departmentId]': 'null',
      'priceTimeRange[0][timeRangeEnd]': '',
      'priceTimeRange[0][priceTime][0][price]': '5',
      durationAmount: 'null',
      photo: 'null',
      'departmentId[0]': '3',
      'barcode[0][value]': '012',
      barcodeIds: '012',
      departmentAmount: '[{"departmentId":3,"amount":4}]',
    })
    // Neither what the stock list knows itself nor a department that was never chosen.
    expect(form).not.toHaveProperty('stockWriteOff[0][name]')
    expect(form).not.toHaveProperty('departmentId[1]')
  })

  it('names the folder only when it exists already, and takes a new picture whole', () => {
    // With id 0 the spread in sentFolder adds no key, so `folderId` is absent while `id` still
    // goes out as '0'.
    const created = Object.fromEntries(folderForm(makeMenuFolder({ folderName: 'Бар' })))
    expect(created).toMatchObject({ validationSchema: 'null', id: '0', photo: '' })
    expect(created).not.toHaveProperty('folderId')
    const picture = new File(['x'], 'bar.png')
    // `newPhoto` wins over the stored path '/old.png', and it must arrive as a File, not as text.
    const changed = folderForm({
      ...makeMenuFolder({ id: 5, photo: '/old.png' }),
      newPhoto: picture,
    })
    expect(changed.get('folderId')).toBe('5')
    expect(changed.get('photo')).toBeInstanceOf(File)
  })
})
