/**
 * Writes a value into a multipart form: records and lists as bracketed keys (printer[port],
 * tags[0]), flags as "true" or "false", files whole, and `missing` where there is no value.
 */
export function appendFormData(form: FormData, value: unknown, key = '', missing = ''): void {
  if (value instanceof Blob) return form.append(key, value)
  if (value instanceof Date) return form.append(key, value.toISOString())
  if (typeof value !== 'object' || value === null) return form.append(key, String(value ?? missing))
  for (const [name, member] of Object.entries(value)) {
    appendFormData(form, member, key ? `${key}[${name}]` : name, missing)
  }
}

/** A record as a multipart form, in the order of its members. */
export function formData(record: object, missing = ''): FormData {
  const form = new FormData()
  appendFormData(form, record, '', missing)
  return form
}
