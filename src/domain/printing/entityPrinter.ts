import { withDefaults } from '@/core/records'
import { settings } from '@/core/settings'

export type FiscalBrand = 'ATOL' | 'SHTRIH_M' | 'VIKI_PRINT'

/** Where the fiscal register and the pre-check printer of one legal entity are reached. */
export interface EntityPrinter {
  /** "web" goes through the local print service, anything else through the phone's plugin. */
  platform: string
  kkmFiscalId: number
  kkmFiscalName: string
  fiscalBrand: FiscalBrand
  fiscalIpAddress: string
  fiscalPort: string
  kkmPrecheckId: number
  kkmPrecheckName: string
  precheckBrand: FiscalBrand
  precheckIpAddress: string
  precheckPort: string
  legalEntityId: number
  legalentityName: string
  cashierInn: string
  cashierName: string
  /** The local print service. */
  ipAddress: string
  port: string
  cafeId: number
}

export function makeEntityPrinter(source?: Partial<EntityPrinter>): EntityPrinter {
  return withDefaults<EntityPrinter>(source, {
    platform: 'web',
    kkmFiscalId: 0,
    kkmFiscalName: '',
    fiscalBrand: 'ATOL',
    fiscalIpAddress: '',
    fiscalPort: '',
    kkmPrecheckId: 0,
    kkmPrecheckName: '',
    precheckBrand: 'ATOL',
    precheckIpAddress: '',
    precheckPort: '',
    legalEntityId: 0,
    legalentityName: '',
    cashierInn: '',
    cashierName: '',
    ipAddress: settings.printService.url,
    port: String(settings.printService.port),
    cafeId: 0,
  })
}

export function hasFiscalRegister(printer: EntityPrinter): boolean {
  return printer.platform === 'web'
    ? Boolean(printer.kkmFiscalId && printer.ipAddress && printer.port)
    : Boolean(printer.fiscalIpAddress && printer.fiscalPort && printer.fiscalBrand)
}
