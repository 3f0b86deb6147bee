/*
 * Pairs the Russian and English wording for showing a hall plan and for confirming its removal,
 * looked up by key.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * Both texts of removeOf need {name}; removeThis asks the same without a department.
 */
export const hallViewMessages = {
  hallPlan: ['Схема зала', 'Hall plan'],
  hallPlans: ['Схемы зала', 'Hall plans'],
  samples: ['Гости и суммы на плитках — пример', 'The guests and sums on the tiles are samples'],
  editPlan: ['Редактирование схемы зала', 'Editing the hall plan'],
  understood: ['Понятно', 'Got it'],
  removePlan: ['Удаление схемы зала', 'Removing the hall plan'],
  removeThis: [
    'Вы уверены, что хотите удалить схему зала?',
    'Are you sure you want to remove the hall plan?',
  ],
  removeOf: [
    'Вы уверены, что хотите удалить схему зала для отдела "{name}"?',
    'Are you sure you want to remove the hall plan of the department "{name}"?',
  ],
} satisfies Catalogue
