import { isPhoneBuild } from '@/core/settings'

/**
 * What the phone build's shell offers to the page, under `window.phoneShell`. In a browser there
 * is none, and each function here does the sensible thing without it.
 */
interface PhoneShell {
  applicationDirectory: string
  lockOrientation(orientation: 'portrait' | 'landscape'): void
  unlockOrientation(): void
  scanBarcode?(options: ScannerOptions): Promise<{ text: string; cancelled: boolean }>
}

interface ScannerOptions {
  preferFrontCamera: boolean
  showFlipCameraButton: boolean
  showTorchButton: boolean
  torchOn: boolean
  saveHistory: boolean
  prompt: string
  resultDisplayDuration: number
  orientation: 'portrait' | 'landscape'
  disableAnimations: boolean
  disableSuccessBeep: boolean
}

export function phoneShell(): PhoneShell | undefined {
  return (window as { phoneShell?: PhoneShell }).phoneShell
}

export function appDirectory(): string {
  const shell = phoneShell()
  return shell ? `${shell.applicationDirectory}www` : ''
}

/** Phones stand upright, tablets lie; a browser's window is left alone. */
export function lockOrientation(isPhone: boolean): void {
  if (!isPhoneBuild) return
  phoneShell()?.unlockOrientation()
  phoneShell()?.lockOrientation(isPhone ? 'portrait' : 'landscape')
}
