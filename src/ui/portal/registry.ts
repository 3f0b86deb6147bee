import { reactive, shallowReactive } from 'vue'

interface Target {
  element: HTMLElement
  /** Shows everything sent to it; else only what was sent last. */
  isMultiple: boolean
}

/** Places of the page that content from elsewhere is shown in, by name. */
export const portalTargets = shallowReactive(new Map<string, Target>())

const senders = reactive(new Map<string, number[]>())
let lastId = 0

/** Announces content for a target; returns its identity and what withdraws it. */
export function announce(target: string) {
  const id = ++lastId
  senders.set(target, [...sendersTo(target), id])
  return {
    id,
    withdraw: () =>
      senders.set(
        target,
        sendersTo(target).filter((sender) => sender !== id),
      ),
  }
}

export function sendersTo(target: string): readonly number[] {
  return senders.get(target) ?? []
}
