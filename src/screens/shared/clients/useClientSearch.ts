import { ref, type Ref } from 'vue'
import { searchedText } from '@/core/values'
import { searchedPhone } from '@/domain/clients/records'
import type { DataSourceRequest } from '@/ui/table/dataSource'

interface SearchedTable {
  setSearch(text: string): void
  reload(): unknown
}

/** Where scanned codes stand. */
const codeFields = ['qr', 'cardNumber']

/**
 * The search of a list of clients. A code is looked for where codes stand, whatever the user searches
 * in, until he types; a phone number as it is stored, however it was written.
 */
export function useClientSearch(table: Readonly<Ref<SearchedTable | null>>, bracelet = '') {
  const read = ref({ text: bracelet, fields: ['nfc'] })
  /** The text that the rows belong to. */
  const searched = ref(bracelet)

  function find(text: string, fields = codeFields) {
    read.value = { text, fields }
    // The same bracelet may be on another guest now.
    if (searched.value === text) void table.value?.reload()
    else table.value?.setSearch(text)
  }

  return {
    searched,
    find,
    /** A typing scanner ends each code with Enter. */
    findTyped({ target }: Event) {
      const isSearch = target instanceof HTMLInputElement && target.closest('.search')
      if (isSearch && /\d/.test(target.value)) find(target.value)
    },
    asked(request: DataSourceRequest): DataSourceRequest {
      const query = String(request.query ?? '')
      const isRead = query !== '' && query === searchedText(read.value.text)
      const fields = [...(request.type as string[]), ...(isRead ? read.value.fields : [])]
      return { ...request, query: searchedPhone(query), type: [...new Set(fields)] }
    },
  }
}
