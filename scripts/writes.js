/**
 * What changes something at the server goes through the functions that keep it from being done
 * twice, lost or undone. A call outside of them would have to remember all that by itself.
 */
const keepers = ['makeOnce', 'moveOnce', 'gone']
/** The till's sales, guests, tickets and payments have queues of their own. */
const ownWays = /\/src\/(core|domain\/(terminal|payment))\//
const makes = /\/(add|create|created|new|invite|payment|conversion|deposit|delete|remove)$/
const makesForSure = /\/(add|create|created|delete|remove)$/

const messages = {
  screen:
    'A screen sends nothing by itself: put the call into a service of domain/, where `makeOnce`, `moveOnce`, `gone` or `http.change` keep it.',
  outside:
    'This makes, moves or removes something: write it inside `makeOnce(…)`, `moveOnce(…)` (money, goods) or `gone(…)` of core/once.ts. If it only sets what is sent, call http.change; if it only asks, http.ask.',
  plain: 'Call http by its own name and method, so that one sees what it sends.',
  path: '{{name}} says that sending it twice does no harm, but this address makes or removes something: use http.post inside `makeOnce(…)`, `moveOnce(…)` or `gone(…)`.',
}

/** @type {import('eslint').Rule.RuleModule} */
export default {
  meta: { type: 'problem', messages, schema: [] },
  create(context) {
    const file = context.filename.replaceAll('\\', '/')
    const isScreen = /\/src\/(screens|ui)\//.test(file)
    if (!/\/src\//.test(file) || ownWays.test(file) || file.endsWith('.test.ts')) return {}

    return {
      Identifier(node) {
        const { parent } = node
        const isUse = node.name === 'http' && !parent.type.startsWith('Import')
        const isCall = parent.object === node && parent.parent.callee === parent
        const isMember = parent.type === 'MemberExpression' && parent.object !== node
        if (isUse && !isMember && !isCall) context.report({ node, messageId: 'plain' })
      },
      CallExpression(node) {
        const { callee } = node
        if (callee.type !== 'MemberExpression' || callee.object.name !== 'http') return
        const name = callee.property.name
        if (name === 'post' || name === 'change') {
          if (isScreen) return context.report({ node, messageId: 'screen' })
          if (name === 'post' && !isKept(node))
            return context.report({ node, messageId: 'outside' })
        }
        const isWrong = { change: makes, ask: makesForSure }[name]?.test(endOf(node.arguments[0]))
        if (isWrong) context.report({ node, messageId: 'path', data: { name: `http.${name}` } })
      },
    }
  },
}

function isKept(node) {
  for (let outer = node.parent; outer; outer = outer.parent) {
    if (outer.type === 'CallExpression' && keepers.includes(outer.callee.name)) return true
  }
  return false
}

/** The end of an address, as far as it is written out. */
function endOf(path) {
  if (path?.type === 'TaggedTemplateExpression') return endOf(path.quasi)
  if (path?.type === 'TemplateLiteral') return path.quasis.at(-1).value.cooked
  if (path?.type === 'BinaryExpression') return endOf(path.right)
  return typeof path?.value === 'string' ? path.value : ''
}
