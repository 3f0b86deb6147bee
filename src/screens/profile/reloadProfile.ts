import { useUserStore } from '@/core/session/user'
import { accepted } from './accepted'

/** The page goes on with the profile that it has when the load fails. */
export async function reloadProfile(): Promise<void> {
  const store = useUserStore()
  if (await accepted(store.fetchTimezones())) await accepted(store.fetchProfile())
}
