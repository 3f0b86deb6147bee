/**
 * A page from elsewhere could reach this machine's servers under a name of its own; only local
 * names and those allowed by SANDBOX_ALLOWED_HOSTS are answered.
 */
export function isKnownHost(host: string | undefined): boolean {
  const name = (host ?? '').toLowerCase().replace(/:\d+$/, '')
  const allowed = (process.env.SANDBOX_ALLOWED_HOSTS ?? '').toLowerCase().split(/[\s,]+/)
  return (
    /^(localhost|.+\.localhost|127(\.\d{1,3}){3}|\[::1\])$/.test(name) ||
    (name !== '' && allowed.includes(name))
  )
}
