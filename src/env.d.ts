/// <reference types="vite/client" />

interface ImportMetaEnv {
  /**
   * Vite by default shows client code only variables that begin with VITE_, so a new name here
   * needs that prefix.
   */
  readonly VITE_SITE_NAME: string
  readonly VITE_SERVER_ROOT: string
  readonly VITE_SOCKET_URL: string
  readonly VITE_MAP_TILES: string
  readonly VITE_MAP_CREDIT: string
  readonly VITE_BOOKING_HOST: string
  /**
   * Arrives as text, like the others: '5000' has to be converted before it is used as a number.
   */
  readonly VITE_HTTP_TIMEOUT: string
  /**
   * Checked by the compiler only; at run time the variable may hold another text.
   */
  readonly VITE_PLATFORM: 'web' | 'phone'
  readonly VITE_CLIENT_SECRET: string
  readonly VITE_PRINT_SERVICE_URL: string
  readonly VITE_PRINT_SERVICE_PORT: string
  readonly VITE_NFC_SERVICE_URL: string
  readonly VITE_NFC_SERVICE_PORT: string
  readonly VITE_VISITOR_FORM_CAFE: string
  readonly VITE_VISITOR_FORM_VENUE: string
  readonly VITE_VISITOR_FORM_COMPANY: string
  readonly VITE_SUPPORT_PHONE: string
  readonly VITE_SUPPORT_EMAIL: string
  readonly VITE_SUPPORT_CHAT: string
  readonly VITE_SUPPORT_DOCS: string
  readonly VITE_SUPPORT_PROGRAM: string
  readonly VITE_OPERATOR_NAME: string
  readonly VITE_OPERATOR_INN: string
  readonly VITE_OPERATOR_OGRN: string
  readonly VITE_OPERATOR_ADDRESS: string
}
