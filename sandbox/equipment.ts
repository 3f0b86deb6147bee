import { startVenue } from './venue.ts'

const wantedPort = Number(process.env.SANDBOX_VENUE_PORT) || 50211

// The equipment's server outlives every reload of the sandbox's modules.
const kept = globalThis as { tabuloEquipment?: Promise<number | null>; tabuloPort?: number }

/** Starts the venue's printers, reader and turnstiles, once; gives their port. */
export function startEquipment(): Promise<number | null> {
  return (kept.tabuloEquipment ??= startVenue(wantedPort).then(
    ({ port }) => (kept.tabuloPort = port),
    (error: unknown) => {
      // A venue without machines is still a venue.
      console.error(error)
      return null
    },
  ))
}

/** Where new cafes and the demonstration's look for the equipment. */
export const equipmentAddress = 'http://127.0.0.1'

export function equipmentPort(): number {
  return kept.tabuloPort ?? wantedPort
}
