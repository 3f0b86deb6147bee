import { ApplicationError } from '@/core/errors'

/**
 * Builds an API path: apiPath`/api/cafe/${cafeId}/profile`. Each value becomes one encoded
 * segment, so no id from an address or a reader can lead to another endpoint.
 */
export function apiPath(parts: TemplateStringsArray, ...values: (string | number)[]): string {
  return parts.reduce((path, part, index) => path + segment(values[index - 1]) + part)
}

function segment(value: string | number | null | undefined): string {
  const text = String(value ?? '')
  if (text === '' || text === '.' || text === '..') {
    throw new ApplicationError('somethingWentWrong', `A path can't hold the value "${text}"`)
  }
  return encodeURIComponent(text)
}
