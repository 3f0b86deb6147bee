import { useIntervalFn } from '@vueuse/core'
import { computed, ref, watch, type Ref } from 'vue'
import { notify } from '@/core/device/notify'
import { isRefusal } from '@/core/http/exchange'
import { tellFailure } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { DoneBefore } from '@/core/once'
import { useUserStore } from '@/core/session/user'
import {
  changePhone,
  confirmPhone,
  sendCodeAgain,
  startPhoneChange,
} from '@/domain/profile/service'
import { useBusy } from '@/ui/form/useBusy'
import { accepted } from './accepted'
import { workerCabinetMessages } from './messages'

/** 0 while the dialogue is closed; "locked" after too many wrong codes. */
export const stages = { closed: 0, number: 1, presentCode: 2, newCode: 3, locked: 4 } as const

/** Leads from the new number over a code for each of the two to the changed phone. */
export function usePhoneChange(stage: Ref<number>) {
  const { t } = useMessages(workerCabinetMessages)
  const store = useUserStore()
  const { isBusy, guarded } = useBusy()

  /** Seconds until another code can be asked for. A phone may sleep while its user reads the first. */
  const remaining = ref(0)
  let end = 0
  const { pause, resume } = useIntervalFn(count, 1000, { immediate: false })
  function count() {
    remaining.value = Math.max(0, Math.ceil((end - performance.now()) / 1000))
    if (!remaining.value) pause()
  }
  function countDown() {
    end = performance.now() + 120_000
    resume()
    count()
  }

  const phone = ref('')
  /** Servers know each number by its 7. */
  const newNumber = computed(() => phone.value.replace(/^8/, '7'))
  const code = ref('')
  watch(stage, (now) => {
    code.value = ''
    if (now === stages.presentCode || now === stages.newCode) countDown()
    else pause()
  })

  function tell(failure: unknown) {
    const status = isRefusal(failure) ? failure.status : undefined
    if (status === 429) {
      // The dialogue says it, and what to do.
      notify.takeBack((failure as Error).message)
      stage.value = stages.locked
    } else if (status === 404 || status === 405) {
      // Not every server knows the way to another number.
      notify.danger(t('phoneFailed'))
    } else tellFailure(failure)
  }

  async function finish() {
    try {
      await changePhone(newNumber.value, code.value.trim())
    } catch (failure) {
      // The press before this one has changed it.
      if (!(failure instanceof DoneBefore)) throw failure
    }
    notify.success(t('phoneChanged'))
    stage.value = stages.closed
    phone.value = ''
    await accepted(store.fetchProfile())
  }

  const steps: Record<number, () => Promise<unknown>> = {
    [stages.number]: () => startPhoneChange(newNumber.value),
    [stages.presentCode]: () => confirmPhone(newNumber.value, code.value.trim()),
    [stages.newCode]: finish,
  }

  const goOn = guarded(async () => {
    const from = stage.value
    try {
      await steps[from]?.()
      // Whoever has closed the dialogue meanwhile isn't called back.
      if (stage.value === from) stage.value++
    } catch (failure) {
      tell(failure)
    }
  })

  const sendAgain = guarded(async () => {
    try {
      await sendCodeAgain()
      countDown()
    } catch (failure) {
      tell(failure)
    }
  })

  return { phone, newNumber, code, remaining, isBusy, goOn, sendAgain }
}
