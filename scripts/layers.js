/*
 * An ESLint rule that keeps the layers of the source folder apart. It reads the layer and feature
 * of a file from its path, does the same for what the file imports, and compares the two. An
 * import is refused if its layer isn't on the list of the importing one, or if it goes from one
 * feature of the screens into another.
 */
import path from 'node:path'

/**
 * Imports run downwards only: screens → domain and ui → core; icons serve ui and screens. The
 * message of each refusal names the way out.
 */
const mayUse = {
  core: ['core'],
  icons: ['core', 'icons'],
  domain: ['core', 'domain'],
  ui: ['core', 'icons', 'ui'],
  screens: ['core', 'icons', 'domain', 'ui', 'screens'],
}

/**
 * Ends the message of a refusal, chosen by the layer of the importing file, not of the imported
 * one.
 */
const wayOut = {
  core: 'core knows nothing above it: pass what it needs in from src/main.ts, or move the code up',
  icons: 'icons are drawn from data alone: pass what varies in as a property',
  domain:
    'domain knows neither controls nor screens: return the result or the reason, and let the screen show it',
  ui: 'a control holds no business data: give it properties and events, and let the screen join them',
  screens: 'only src/ itself may be above the screens',
}

/** @type {import('eslint').Rule.RuleModule} */
export default {
  meta: { type: 'problem', messages: { upwards: '{{way}}', feature: '{{way}}' }, schema: [] },
  create(context) {
    const from = placeOf(context.filename)
    // Files outside the layers aren't checked: src/main.ts has "main.ts" as its layer, which has
    // no list.
    if (!from || !mayUse[from.layer]) return {}

    function check(node) {
      const source = node.source?.value
      // An export of the file's own names has no source, and a dynamic import may have a computed
      // one.
      if (typeof source !== 'string') return
      const to = placeOf(resolve(context.filename, source))
      // A package such as vue has no source folder in its path, so it may be used anywhere.
      if (!to) return
      if (!mayUse[from.layer].includes(to.layer)) {
        const way = `${from.layer} must not import ${to.layer || 'src'}: ${wayOut[from.layer]}.`
        context.report({ node: node.source, messageId: 'upwards', data: { way } })
      } else if (isOtherFeature(from, to)) {
        const way = `The feature ${from.area} must not import the feature ${to.area}: move what both need to ${from.layer}/shared, or navigate by route name.`
        context.report({ node: node.source, messageId: 'feature', data: { way } })
      }
    }
    return { ImportDeclaration: check, ImportExpression: check, ExportNamedDeclaration: check }
  },
}

/** Route tables are joined by their frames; everything else of a feature is its own. */
function isOtherFeature(from, to) {
  // With these rules screens/menu may import from screens/shared but not from screens/stock,
  // unless the names of both files start with "routes".
  return (
    from.layer === 'screens' &&
    to.layer === 'screens' &&
    to.area !== 'shared' &&
    to.area !== from.area &&
    !(from.file.startsWith('routes') && to.file.startsWith('routes'))
  )
}

/**
 * Turns "@/" and relative sources into full paths; a package name stays as it is.
 */
function resolve(filename, source) {
  if (source.startsWith('@/')) return path.join(sourceRoot(filename), source.slice(2))
  return source.startsWith('.') ? path.resolve(path.dirname(filename), source) : source
}

function sourceRoot(filename) {
  return filename.slice(0, filename.indexOf('/src/') + '/src'.length)
}

/**
 * For src/screens/menu/parts/List.vue the layer is screens, the area menu and the file List.vue. A
 * file directly in its layer, such as src/core/money.ts, is its own area.
 */
function placeOf(filename) {
  const normal = filename.split(path.sep).join('/')
  const at = normal.indexOf('/src/')
  if (at < 0) return undefined
  const [layer, area = '', ...rest] = normal.slice(at + '/src/'.length).split('/')
  return { layer, area, file: rest.at(-1) ?? area }
}
