import { watchDebounced } from '@vueuse/core'
import { computed, ref } from 'vue'
import { notify } from '@/core/device/notify'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { printService, type PrintDevice } from '@/domain/printing/printService'
import { serviceAddress } from '@/domain/printing/serviceAddress'
import { soon } from '@/domain/printing/soon'
import { printersMessages } from './messages'

interface ServicePlace {
  address: string
  port: string
  /** Gives its scheme to an address without one. */
  usual?: string
}

/**
 * The printers that the print service at a place drives. They are asked for at once and whenever the
 * place changes; without a place nobody is asked.
 */
export function usePrintDevices(place: () => ServicePlace | undefined) {
  const { t } = useMessages(printersMessages)
  const devices = ref<PrintDevice[]>([])
  const state = ref<'asking' | 'connected' | 'failed'>('asking')

  /** As it is called: a scheme that is added when the field is left makes no other place of it. */
  const called = computed(() => {
    const here = place()
    return here && { address: serviceAddress(here.address, here.usual), port: here.port.trim() }
  })

  const load = latest(
    async (address: string, port: string) => {
      const answer = await soon(printService(address, port).devices({ silent: true }))
      if (!Array.isArray(answer)) throw new Error('Something else answers at this address')
      return answer
    },
    (answer) => {
      devices.value = answer
      state.value = 'connected'
    },
  )

  async function read(): Promise<void> {
    if (!called.value) return load.drop()
    state.value = 'asking'
    try {
      await load(called.value.address, called.value.port)
    } catch {
      // Said beside the fields, or by whoever has asked for it.
      state.value = 'failed'
    }
  }

  async function check() {
    await read()
    if (state.value === 'connected') notify.success(t('connected'))
    if (state.value === 'failed') notify.danger(t('notConnectedPrinter'))
  }

  void read()
  watchDebounced(() => JSON.stringify(called.value), read, { debounce: 500 })

  return { devices, state, check }
}

export type PrintDevices = ReturnType<typeof usePrintDevices>
