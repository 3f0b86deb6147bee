import type { Catalogue } from '@/core/i18n/translator'

/** Texts of the cafe's profile and settings. */
export const cafeSettingsMessages = {
  ru: {
    orgProfile: 'Профиль заведения',
    description: 'Описание заведения',
    workTimeHeaderDashboard: 'График работы',
    workTimeRestDay: 'Выходной',
    workTimeTwentyFour: 'Круглосуточно',
    workTimeBreak: 'Перерыв',
    subs: 'Подписаться',
    photo: 'Фото',
    nextPhoto: 'Следующее фото',
    previousPhoto: 'Предыдущее фото',
  },
  en: {
    description: 'Description of the institution',
    subs: 'Subscribe',
    photo: 'Photo',
    nextPhoto: 'Next photo',
    previousPhoto: 'Previous photo',
  },
} satisfies Catalogue
