import type { Client, ClientDeposit } from '@/domain/clients/records'

declare module '@/core/bus' {
  interface BusEvents {
    /** The terminal has read the bracelet of a guest with a client; the list looks for its uid. */
    CLIENT_SEARCH: string
    REMOVE_CLIENT: number
    UPDATE_CLIENT: Client
    CREATE_CLIENT: Client
    /** New balances; only what shows that very client takes them. */
    SET_DEPOSIT: { clientId: number; deposit: ClientDeposit[] }
    /** A booking of the client shown was seated. */
    SIT_TABLE_CLIENT: undefined
  }
}
