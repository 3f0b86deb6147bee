import { notify } from '@/core/device/notify'
import { exchange, type Exchange } from './exchange'
import { queryOf } from './http'

const timeout = 30_000

/**
 * Calls to a machine in the venue, by its address (with scheme) and port. It gets neither the
 * sign-in's token nor any other header of the service, and its answers start no token refresh.
 */
export function localClient(address: string, port: string | number) {
  async function call<T>(method: Exchange['method'], path: string, body?: unknown, silent = false) {
    // The parameter is part of the machines' interface; they may ignore it.
    const query = silent ? queryOf({ showNotifyError: false }) : ''
    const url = `${address}:${port}${path}${query}`
    try {
      return (await exchange<T>({ url, method, body, timeout, isOfVenue: true })).data
    } catch (failure) {
      if (!silent) notify.danger((failure as Error).message)
      throw failure
    }
  }
  return {
    get: <T>(path: string, { silent = false } = {}) => call<T>('GET', path, undefined, silent),
    post: <T>(path: string, body?: unknown, { silent = false } = {}) =>
      call<T>('POST', path, body, silent),
  }
}
