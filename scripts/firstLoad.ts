import { gzipSync } from 'node:zlib'
import type { Plugin, Rollup } from 'vite'

const limit = 150

/** Screens that a stranger meets first: their code counts as loaded with the start. */
const firstScreens = /src\/screens\/auth\/(AuthLayout|LoginPage)\.vue$/

/**
 * Prints how much compressed JavaScript a browser loads up to the sign-in page, and fails the
 * build above the limit.
 */
export function firstLoad(): Plugin {
  return {
    name: 'first-load',
    apply: 'build',
    generateBundle(_, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const byName = new Map(chunks.map((chunk) => [chunk.fileName, chunk]))
      const needed = new Set<Rollup.OutputChunk>()
      const add = (chunk: Rollup.OutputChunk | undefined) => {
        if (!chunk || needed.has(chunk)) return
        needed.add(chunk)
        chunk.imports.forEach((name) => add(byName.get(name)))
      }
      for (const chunk of chunks) {
        const module = chunk.facadeModuleId ?? ''
        if (module.endsWith('/index.html') || firstScreens.test(module)) add(chunk)
      }
      const bytes = [...needed].reduce((sum, { code }) => sum + gzipSync(code).length, 0)
      const size = Math.round(bytes / 102.4) / 10
      this.info(`First load up to the sign-in page: ${size} KB of compressed JavaScript`)
      if (size > limit)
        this.error(`The first load is ${size} KB; more than ${limit} KB is too slow`)
    },
  }
}
