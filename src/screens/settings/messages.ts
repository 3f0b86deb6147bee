import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the cafe's profile and settings. */
export const cafeSettingsMessages = {
  orgProfile: 'Профиль заведения',
  description: ['Описание заведения', 'Description of the institution'],
  workTimeHeaderDashboard: 'График работы',
  workTimeRestDay: 'Выходной',
  workTimeTwentyFour: 'Круглосуточно',
  workTimeBreak: 'Перерыв',
  subs: ['Подписаться', 'Subscribe'],
  photo: ['Фото', 'Photo'],
  nextPhoto: ['Следующее фото', 'Next photo'],
  previousPhoto: ['Предыдущее фото', 'Previous photo'],
} satisfies Catalogue
