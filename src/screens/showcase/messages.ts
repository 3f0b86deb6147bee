/*
 * Holds the texts of the showcase, grouped by language first and key second, unlike catalogues
 * that give each key a pair. `satisfies` checks the shape and keeps the exact keys for whoever
 * looks texts up.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * The dot in 'picture.icons' is part of a flat key, not a nested object. What follows it matches a
 * name in `pictureNames`, so a new or renamed picture needs its text here in both languages. These
 * texts list the states that a picture shows, for instance on, off, focused and disabled for the
 * switch, and have to change along with the sheet that is photographed.
 */
export const showcaseMessages = {
  ru: {
    registration: 'Регистрация',
    entrance: 'Вход',
    ForgotYourPassword: 'Забыли пароль',
    authorizationThroughSocialNetworks: 'Авторизация через соцсети',
    'picture.icons': 'Все иконки',
    'picture.input':
      'Поле ввода: пустое, в фокусе, с подсказкой, с ошибкой, недоступное и поле поиска',
    'picture.textarea':
      'Многострочное поле: пустое, в фокусе, с ошибкой, с пределом длины и недоступное',
    'picture.compactInput': 'Короткое поле: с подписью, в фокусе и с текстом справа',
    'picture.buttons':
      'Кнопки: обычная, под курсором, в фокусе, недоступная, второстепенная, цветные, большая, круглая, иконка и ссылка',
    'picture.radio': 'Переключатель: выбран, не выбран, под курсором и недоступен',
    'picture.checkbox': 'Флажок: отмечен, не отмечен, под курсором, с ошибкой и недоступен',
    'picture.toggle': 'Выключатель: включён, выключен, в фокусе и недоступен',
    'picture.tabs': 'Вкладки: открытая, со счётчиком, закрытая и недоступная',
  },
  en: {
    registration: 'Registration',
    entrance: 'Log in',
    ForgotYourPassword: 'Forgot your password',
    'picture.icons': 'All icons',
    'picture.input': 'Text field: empty, focused, with help, with an error, disabled; search field',
    'picture.textarea': 'Text area: empty, focused, with an error, with a limit, disabled',
    'picture.compactInput': 'Short field: with a label, focused, with its text at the right',
    'picture.buttons':
      'Buttons: plain, hovered, focused, disabled, secondary, coloured, big, round, icon and link',
    'picture.radio': 'Radio button: chosen, not chosen, hovered, disabled',
    'picture.checkbox': 'Check box: ticked, not ticked, hovered, with an error, disabled',
    'picture.toggle': 'Switch: on, off, focused, disabled',
    'picture.tabs': 'Tabs: open, with a counter, closed, disabled',
  },
} satisfies Catalogue
