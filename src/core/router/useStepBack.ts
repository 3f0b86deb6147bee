import { useRouter, type RouteLocationRaw } from 'vue-router'

/** One step back in the history; a page opened by its address has none and leads to its parent. */
export function useStepBack() {
  const router = useRouter()
  return (parent: RouteLocationRaw) => {
    if (router.options.history.state.back) router.back()
    else void router.replace(parent)
  }
}
