import { readdirSync, readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/** The folder of the package that a module or a font comes from. */
const packageOf = (id: string) =>
  /^.*\/node_modules\/(?:@[^/]+\/)?[^/]+(?=\/)/.exec(id.replaceAll('\\', '/'))?.[0]

function licenceOf(folder: string): string {
  const { name, license } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8')) as {
    name: string
    license?: string
  }
  const file = readdirSync(folder).find((one) => /^licen[cs]e/i.test(one))
  const text = file ? readFileSync(`${folder}/${file}`, 'utf8').trim() : ''
  return [`${name} (${license ?? 'see below'})`, text].join('\n\n')
}

/** Writes the licences of everything the build holds beside it: they ask for that. */
export function licences(): Plugin {
  const folders = new Set<string>()
  return {
    name: 'licences',
    apply: 'build',
    moduleParsed({ id }) {
      const folder = packageOf(id)
      if (folder) folders.add(folder)
    },
    generateBundle() {
      const source = [...folders]
        .sort()
        .map(licenceOf)
        .join(`\n\n${'-'.repeat(80)}\n\n`)
      this.emitFile({ type: 'asset', fileName: 'licences.txt', source })
    },
  }
}
