/*
 * Has the phone shell's camera read one code with fixed options, and throws where there is no
 * shell or it offers no `scanBarcode`, as in a browser.
 */
import { phoneWidth } from '@/core/device/breakpoints'
import { useDeviceStore } from '@/core/device/store'
import { ApplicationError } from '@/core/errors'
import { useMessages } from '@/core/i18n/messages'
import { phoneShell } from './phone'

/** One camera scan: the text read, or nothing when the user cancelled. */
export async function scanCode(): Promise<string | undefined> {
  const scan = phoneShell()?.scanBarcode
  if (!scan) throw new ApplicationError('Not found scanner')
  const answer = await scan({
    preferFrontCamera: false,
    showFlipCameraButton: false,
    showTorchButton: false,
    torchOn: false,
    saveHistory: true,
    prompt: useMessages().t('scanQrcode'),
    resultDisplayDuration: 500,
    orientation: useDeviceStore().windowWidth <= phoneWidth ? 'portrait' : 'landscape',
    disableAnimations: true,
    disableSuccessBeep: false,
  })
  // An empty text that wasn't cancelled comes back as '', so compare with undefined to detect a
  // cancel.
  return answer.cancelled ? undefined : answer.text
}
