import { useRouter, type RouteLocationRaw } from 'vue-router'

/** One step back in the history; a page opened by its address has none and leads to its parent. */
export function useStepBack(parent: RouteLocationRaw) {
  const router = useRouter()
  return () => {
    if (router.options.history.state.back) router.back()
    else void router.push(parent)
  }
}
