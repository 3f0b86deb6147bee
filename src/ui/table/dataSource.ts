import { http } from '@/core/http/http'

type HttpMethod = 'get' | 'post' | 'put' | 'delete'

/** What is asked for: a position, a size and whatever the list understands. */
export type DataSourceRequest = Record<string, unknown> & { skip: number; limit: number }

interface DataSourcePage<T> {
  items: T[]
  total: number
  skip?: number
  limit?: number
}

/** A list that the server gives page by page. */
export interface DataSourceConfig<T = unknown> {
  url: string
  skip?: number
  limit?: number
  sort?: unknown
  query?: string
  /** Turns the records of each page into those that are shown. */
  loadFormat?: (items: never[]) => T[]
  requestHandler?: (request: DataSourceRequest) => DataSourceRequest
  responseHandler?: (answer: never, request: DataSourceRequest) => DataSourcePage<unknown>
  /** "get" sends query parameters, everything else a JSON body by POST. */
  loadHttpMethod?: HttpMethod
  /** Further fields of every request; the table adds them. */
  loadExtraParams?: Record<string, unknown>
}

/** Reads a list page by page and stops asking once it has ended. */
export function createDataSource<T>(config: DataSourceConfig<T>) {
  const limit = config.limit || 30
  let skip = config.skip || 0
  let total = 0

  const hasEnded = () => skip > 0 && skip >= total
  /** Only a total promises that; a list without one may have ended unseen. */
  const hasMore = () => skip < total

  async function load(params: Record<string, unknown> = {}): Promise<DataSourcePage<T>> {
    if (hasEnded()) return { items: [], total, skip, limit }
    const { sort, query } = config
    const asked = { skip, limit, sort, query, ...params } as DataSourceRequest
    const request = config.requestHandler?.(asked) ?? asked
    const answer =
      (config.loadHttpMethod ?? 'get') === 'get'
        ? await http.get(config.url, { params: request })
        : await http.ask(config.url, request)
    const page = (config.responseHandler?.(answer as never, request) ?? answer) as DataSourcePage<T>
    skip += Number(asked.limit)
    total = page.total
    return config.loadFormat ? { ...page, items: config.loadFormat(page.items as never[]) } : page
  }

  function reset(): void {
    skip = 0
    total = 0
  }

  /** Rows that came or went on the screen move what the next page begins with. */
  function move(by: number): void {
    skip = Math.max(0, skip + by)
    total = Math.max(0, total + by)
  }

  return { load, reset, move, hasEnded, hasMore }
}

/**
 * Settings of the server's paged lists: they answer bare lists of at most 50 records, so a full
 * page means that there may be more.
 */
export function pagedSource<T>(url: string, rest: Partial<DataSourceConfig<T>> = {}) {
  const limit = 50
  return {
    url,
    loadHttpMethod: 'post',
    responseHandler: (answer: unknown[] | null, { skip }: DataSourceRequest) => {
      const items = answer ?? []
      return { items, total: items.length < limit ? 0 : skip + limit + 1 }
    },
    ...rest,
    loadExtraParams: { limit, ...rest.loadExtraParams },
  } as DataSourceConfig<T>
}
