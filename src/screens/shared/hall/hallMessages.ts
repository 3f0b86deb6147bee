/*
 * Labels of the hall plan and its zoom controls, Russian first, then English.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const hallMessages = {
  hallPlan: ['План зала', 'Hall plan'],
  fitAll: ['Вместить всё', 'Fit everything'],
  zoomIn: ['Увеличить масштаб', 'Zoom in'],
  zoomOut: ['Уменьшить масштаб', 'Zoom out'],
} satisfies Catalogue
