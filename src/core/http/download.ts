import type { Answer } from './exchange'

/** The name that a "content-disposition" header gives a file. */
export function fileNameIn(header: string | null | undefined): string | undefined {
  const match = /(?:^|;)\s*filename\s*=\s*(?:"((?:[^"\\]|\\.)*)"|([^;]*))/i.exec(header ?? '')
  const name = (match?.[1]?.replace(/\\(.)/g, '$1') ?? match?.[2])?.trim()
  return name || undefined
}

/** Saves an answer that was read as data; `fallback` names the file where the server doesn't. */
export function saveDownload({ data, headers }: Answer<Blob>, fallback: string): void {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(data)
  link.download = fileNameIn(headers.get('content-disposition')) ?? fallback
  link.click()
  // Browsers read the address after the click has ended.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}
