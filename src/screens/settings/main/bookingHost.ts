/** Where guests book online; a cafe's own part of the link follows it. */
export const bookingHost = String(
  import.meta.env.VITE_BOOKING_HOST || 'https://booking.example.com',
)
