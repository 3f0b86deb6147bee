/*
 * Holds a few dashboard labels, Russian first and English second, checked against the `Catalogue`
 * shape.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const menuTreeMessages = {
  dashboard_tree_all_position: ['Все позиции', 'All position'],
  dashboard_reward: ['Вознаграждение', 'reward'],
  dashboard_select_percent: ['процент', 'percent'],
  dashboard_select_sum: ['сумма', 'sum'],
} satisfies Catalogue
