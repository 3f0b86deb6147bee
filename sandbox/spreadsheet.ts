/*
 * Turns rows of texts and numbers into the bytes of an xlsx file, without a library. The rows
 * become sheet XML, which joins four small fixed parts that lead a reader from the package to the
 * workbook to the sheet. `zip` then packs the five parts uncompressed, and its index must agree
 * byte for byte with where they lie.
 */
import { crc32 } from 'node:zlib'

/**
 * `<` becomes `&#60;`. The second pattern means control characters other than a line break; XML
 * forbids most of them, and one would spoil the sheet.
 */
const escaped = (text: string) =>
  text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`).replace(/[^\P{Cc}\n]/gu, ' ')

/** A workbook of one sheet: a zip whose parts are stored as they are. */
export function spreadsheet(rows: (string | number)[][]): Buffer {
  const cell = (value: string | number) =>
    typeof value === 'number'
      ? `<c><v>${value}</v></c>`
      : `<c t="inlineStr"><is><t>${escaped(value)}</t></is></c>`
  const lines = rows.map((row) => `<row>${row.map(cell).join('')}</row>`).join('')
  const office = 'http://schemas.openxmlformats.org'
  // Each relationships part holds a single link, so both can use the id `r1`.
  const link = (type: string, target: string) =>
    `<Relationships xmlns="${office}/package/2006/relationships"><Relationship Id="r1" ` +
    `Type="${office}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`
  const part = (name: string, type: string) =>
    `<Override PartName="/xl/${name}.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.${type}+xml"/>`
  const files = {
    '[Content_Types].xml':
      `<Types xmlns="${office}/package/2006/content-types">` +
      '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>' +
      `${part('workbook', 'sheet.main')}${part('sheet', 'worksheet')}</Types>`,
    '_rels/.rels': link('officeDocument', 'xl/workbook.xml'),
    'xl/_rels/workbook.xml.rels': link('worksheet', 'sheet.xml'),
    'xl/workbook.xml':
      `<workbook xmlns="${office}/spreadsheetml/2006/main" ` +
      `xmlns:r="${office}/officeDocument/2006/relationships">` +
      '<sheets><sheet name="1" sheetId="1" r:id="r1"/></sheets></workbook>',
    'xl/sheet.xml':
      `<worksheet xmlns="${office}/spreadsheetml/2006/main">` +
      `<sheetData>${lines}</sheetData></worksheet>`,
  }
  return zip(Object.entries(files))
}

function zip(files: [name: string, text: string][]): Buffer {
  const bodies: Buffer[] = []
  const entries: Buffer[] = []
  let offset = 0
  for (const [name, text] of files) {
    const data = Buffer.from(text)
    // Version, flags, method, time, date (1 January 1980), checksum, both sizes, length of the name.
    const facts = Buffer.alloc(26)
    // These 26 bytes serve both the part's own header and its index entry. The method stays 0,
    // stored, hence two equal sizes.
    facts.writeUInt16LE(20, 0)
    facts.writeUInt16LE(0x21, 8)
    facts.writeUInt32LE(crc32(data), 10)
    facts.writeUInt32LE(data.length, 14)
    facts.writeUInt32LE(data.length, 18)
    // Counts characters, not bytes, so names must be ASCII.
    facts.writeUInt16LE(name.length, 22)
    const body = Buffer.concat([Buffer.from('PK\x03\x04'), facts, Buffer.from(name), data])
    const place = Buffer.alloc(14)
    place.writeUInt32LE(offset, 10)
    entries.push(
      Buffer.concat([Buffer.from('PK\x01\x02\x14\x00'), facts, place, Buffer.from(name)]),
    )
    bodies.push(body)
    // `[Content_Types].xml` takes 30 + 19 bytes plus its data, and the next part starts there.
    // After the loop this is where the index begins.
    offset += body.length
  }
  const list = Buffer.concat(entries)
  const end = Buffer.alloc(18)
  end.writeUInt16LE(files.length, 4)
  end.writeUInt16LE(files.length, 6)
  end.writeUInt32LE(list.length, 8)
  end.writeUInt32LE(offset, 12)
  return Buffer.concat([...bodies, list, Buffer.from('PK\x05\x06'), end])
}
