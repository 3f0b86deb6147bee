/**
 * Gathers the values of the build's environment once, when the module loads, and gives the rest of
 * the client one typed object. An unset or empty variable yields its fallback; for the numbers, so
 * do 0 and a text that is no number, so a timeout of 0 means 15_000.
 */
const env = import.meta.env

/**
 * Only a path that starts with a slash gets the server root in front; a full address stays as
 * given. Without a root the path is unchanged.
 */
const underRoot = (path: string) =>
  path.startsWith('/') ? (env.VITE_SERVER_ROOT || '') + path : path

/** What a build fixes; .env documents each value. */
export const settings = {
  siteName: env.VITE_SITE_NAME || 'Tabulo',
  serverRoot: env.VITE_SERVER_ROOT || '',
  socketUrl: env.VITE_SOCKET_URL || '',
  mapTiles: underRoot(env.VITE_MAP_TILES || '/map/{z}/{x}/{y}.png'),
  mapCredit: env.VITE_MAP_CREDIT || '',
  bookingHost: env.VITE_BOOKING_HOST || 'https://booking.example.com',
  httpTimeout: Number(env.VITE_HTTP_TIMEOUT) || 15_000,
  platform: env.VITE_PLATFORM || 'web',
  clientSecret: env.VITE_CLIENT_SECRET || '',
  printService: {
    url: env.VITE_PRINT_SERVICE_URL || 'https://127.0.0.1',
    port: Number(env.VITE_PRINT_SERVICE_PORT) || 50_210,
  },
  nfcService: {
    url: env.VITE_NFC_SERVICE_URL || 'https://127.0.0.1',
    port: Number(env.VITE_NFC_SERVICE_PORT) || 50_210,
  },
  visitorForm: {
    cafeId: env.VITE_VISITOR_FORM_CAFE || '',
    venue: env.VITE_VISITOR_FORM_VENUE || '',
    company: env.VITE_VISITOR_FORM_COMPANY || '',
  },
  operator: {
    name: env.VITE_OPERATOR_NAME || '',
    inn: env.VITE_OPERATOR_INN || '',
    ogrn: env.VITE_OPERATOR_OGRN || '',
    address: env.VITE_OPERATOR_ADDRESS || '',
  },
} as const

/**
 * Only the exact value 'phone' counts. `refreshTokens` chooses its platform header by this.
 */
export const isPhoneBuild = settings.platform === 'phone'

/** Addresses that the support and moderation pages show. */
export const supportContacts = {
  phone: env.VITE_SUPPORT_PHONE || '',
  email: env.VITE_SUPPORT_EMAIL || '',
  chat: env.VITE_SUPPORT_CHAT || '',
  docs: env.VITE_SUPPORT_DOCS || '',
  program: settings.serverRoot + (env.VITE_SUPPORT_PROGRAM || '/download/rustdesk.exe'),
  moderationRules: settings.serverRoot + '/download/Правила публикации в клиентском приложении.pdf',
} as const
