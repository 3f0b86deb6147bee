/*
 * Asks the server for addresses that match a typed text and turns a chosen suggestion into the
 * flat parts that a cafe holds. Fields that the suggestion lacks become empty strings, and
 * `addressLine` leaves those out when it joins the parts for display.
 */
import { http } from '@/core/http/http'

/** An address as the server's search suggests it. */
export interface AddressSuggestion {
  value: string
  unrestricted_value: string
  data: {
    country?: string | null
    postal_code?: string | null
    region_with_type?: string | null
    area_with_type?: string | null
    city_with_type?: string | null
    settlement_with_type?: string | null
    street_with_type?: string | null
    house_type?: string | null
    house?: string | null
    geo_lat?: string | number | null
    geo_lon?: string | number | null
  }
}

export interface AddressParts {
  country: string
  postalCode: string
  region: string
  area: string
  city: string
  street: string
  house: string
  lat: number
  lon: number
}

export async function searchAddress(query: string): Promise<AddressSuggestion[]> {
  const answer = await http.ask<{ suggestions?: AddressSuggestion[] }>(
    '/api/suggest/address',
    { query },
    { counted: false },
  )
  // An answer without a list counts as nothing found.
  return answer.suggestions ?? []
}

/** The parts of a chosen address. Without a point of its own the former one stays. */
export function addressParts(
  { data }: AddressSuggestion,
  former: Pick<AddressParts, 'lat' | 'lon'>,
): AddressParts {
  // `Number` makes 0 of null and NaN of a missing value. Both are falsy, so the point is taken
  // only as a whole: a latitude without a longitude keeps both former values.
  const point = { lat: Number(data.geo_lat), lon: Number(data.geo_lon) }
  return {
    country: data.country ?? '',
    postalCode: data.postal_code ?? '',
    region: data.region_with_type ?? '',
    area: data.area_with_type ?? '',
    city: data.city_with_type || data.settlement_with_type || '',
    street: data.street_with_type ?? '',
    house: data.house ? [data.house_type, data.house].filter(Boolean).join(' ') : '',
    ...(point.lat && point.lon ? point : { lat: former.lat, lon: former.lon }),
  }
}

/** An address as one line. */
export function addressLine(parts: Omit<AddressParts, 'lat' | 'lon' | 'postalCode' | 'area'>) {
  const { country, region, city, street, house } = parts
  // Without a region and a house, the line is just country, city and street, with no stray commas.
  return [country, region, city, street, house].filter(Boolean).join(', ')
}
