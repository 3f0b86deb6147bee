import { formatFullName } from '@/core/format/text'
import type { Booking } from '@/domain/terminal/bookings/bookings'

/** The client's own name goes before the one that was written down with the booking. */
export const bookingName = ({ client, name }: Booking) =>
  client ? formatFullName(client.firstName, client.middleName, client.lastName).trim() : name
