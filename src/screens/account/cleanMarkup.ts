import { h, type VNodeChild } from 'vue'
import { webLink } from '@/core/format/text'
import { imageUrl } from '@/ui/pickers/useImage'

const kept = new Set('p div br b strong i em u s ul ol li blockquote h1 h2 h3 h4 h5 h6'.split(' '))
/** Elements whose content isn't text for a reader. */
const removed = new Set(
  'script style template noscript iframe object embed svg math title textarea select'.split(' '),
)

/**
 * Markup from outside as nodes of our own: only the listed tags are made anew, with no attribute
 * but the address of a link or picture. Other tags leave their text behind.
 */
export function cleanMarkup(markup: string): VNodeChild[] {
  // This document is inert: it runs no script and loads no picture.
  return cleanChildren(new DOMParser().parseFromString(markup, 'text/html').body)
}

function cleanChildren(parent: Node): VNodeChild[] {
  return [...parent.childNodes].map((node) => {
    if (node.nodeType === Node.TEXT_NODE) return node.textContent
    return node.nodeType === Node.ELEMENT_NODE ? cleanElement(node as Element) : null
  })
}

function cleanElement(element: Element): VNodeChild {
  const tag = element.localName
  if (removed.has(tag)) return null
  if (tag === 'img') return cleanPicture(element)
  const children = cleanChildren(element)
  if (tag === 'a') {
    const href = webLink(element.getAttribute('href')?.trim())
    return href
      ? h('a', { href, target: '_blank', rel: 'noopener noreferrer' }, children)
      : children
  }
  return kept.has(tag) ? h(tag, children) : children
}

/** A picture of the web or of the service's server. */
function cleanPicture(element: Element): VNodeChild {
  const address = element.getAttribute('src')?.trim() ?? ''
  const source = /^\/[^/\\]/.test(address) ? imageUrl(address) : webLink(address)
  return source ? h('img', { src: source, alt: element.getAttribute('alt') ?? '' }) : null
}
