import { settings } from '@/core/settings'

/**
 * The address of a machine in the venue as it has to be sent and called: without a scheme it would
 * lead to the client's own site, and a closing slash would cut the port off.
 */
export function serviceAddress(typed: string, usual = settings.printService.url): string {
  const address = typed.trim().replace(/^\/+|\/+$/g, '')
  if (!address || address.includes('://')) return address
  return `${usual.split('://')[0]}://${address}`
}
