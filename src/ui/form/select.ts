/*
 * Holds what a select and its options share: the injection key through which an option chooses its
 * value, and a reader that gets names and values from slot nodes before the options are rendered.
 */
import { Comment, Fragment, Text, type InjectionKey, type VNode } from 'vue'

export interface SelectOption {
  name: string
  value: unknown
}

/** What a list of options hands to the options in it. */
interface SelectContext {
  choose: (value: unknown) => void
  isChosen: (value: unknown) => boolean
  isMultiple: () => boolean
}

export const selectKey: InjectionKey<SelectContext> = Symbol('select')

/** Value and text of each option that stands in a slot's content. */
export function optionsIn(nodes: readonly VNode[] | undefined): SelectOption[] {
  return (nodes ?? []).flatMap((node) => {
    // `v-for` wraps its nodes in a fragment, so fragments are opened at any depth.
    if (node.type === Fragment) return optionsIn(node.children as VNode[])
    // A false `v-if` leaves a comment node, which is no option.
    if (node.type === Comment || node.type === Text) return []
    return [{ name: firstText(node), value: (node.props as { value?: unknown } | null)?.value }]
  })
}

function firstText(node: VNode): string {
  // The name comes from calling the option's default slot; a node without one gets an empty name.
  const content = (node.children as { default?: () => VNode[] } | null)?.default?.() ?? []
  for (const part of content) {
    // Comment nodes also keep their text as a string, so they are ruled out by type.
    if (typeof part.children === 'string' && part.type !== Comment) return part.children.trim()
    if (part.type === Fragment) {
      const inner = (part.children as VNode[]).find((child) => typeof child.children === 'string')
      if (inner) return String(inner.children).trim()
    }
  }
  return ''
}
