import { onMounted, useTemplateRef } from 'vue'
import type ConfirmDialog from '@/ui/portal/ConfirmDialog.vue'

/** Opens the component's dialog as soon as it is there; another opening is another component. */
export function useAskAtOnce(): void {
  const dialog = useTemplateRef<InstanceType<typeof ConfirmDialog>>('dialog')
  onMounted(() => dialog.value?.ask())
}
