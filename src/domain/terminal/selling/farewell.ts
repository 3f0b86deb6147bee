import { promiseTimeout } from '@vueuse/core'
import { loading } from '@/core/device/notify'

/** As long may a sign-out wait for sales and payments, in ms. */
const longest = 15_000

/** Lets what is under way end before a sign-out; it may still be under way afterwards. */
export async function untilDone(isUnderWay: () => boolean): Promise<void> {
  loading.start()
  for (const end = performance.now() + longest; isUnderWay() && performance.now() < end;) {
    await promiseTimeout(200)
  }
  loading.finish()
}
