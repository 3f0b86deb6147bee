import { creatingOnce } from '@/core/creatingOnce'
import { http } from '@/core/http/http'
import { mergeChanges } from '@/core/mergeChanges'
import { makeClient, type Client } from './records'
import type { ClientSource } from './source'

const typed = ['firstName', 'lastName', 'middleName', 'email', 'dob', 'comment'] as const
/** "8 900 …" and "+7 900 …" are one number. */
const numberOf = ({ phone }: Client) => (phone ?? '').replace(/\D/g, '').slice(-10)

/** Somebody without visits who has all that was sent: the client just made, or as good as he. */
const isMadeOf = (sent: Client) => (client: Client) =>
  !client.numberOfVisits &&
  numberOf(client) === numberOf(sent) &&
  typed.every((field) => (client[field] ?? '') === (sent[field] ?? ''))

/** Saves a new client once: without a phone the server takes him as often as he is sent. */
export function clientOnce({ listPath, create, update }: ClientSource) {
  return creatingOnce<Client, Client>({
    create,
    async find(sent) {
      const phone = numberOf(sent)
      const answer = await http.ask<Partial<Client>[]>(listPath, {
        skip: 0,
        limit: 50,
        query: phone || `${sent.lastName} ${sent.firstName}`.trim(),
        type: [phone ? 'phone' : 'fio'],
        extend: [],
      })
      return answer.map(makeClient).find(isMadeOf(sent))
    },
    change: (made, client, sent) => update(mergeChanges(sent, client, made)),
  })
}
