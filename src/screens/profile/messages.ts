/*
 * Holds the wording of the employee's cabinet: the menu, the profile and its editor, the change of
 * password and phone, the removal of the account, and support. The composables beside it hand the
 * table to `useMessages` and look texts up by key through the `t` that they get back. An entry is
 * a pair, Russian first and English second, or a single string where there is one wording, as with
 * `worker_email`.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * `satisfies` checks the entries against `Catalogue` but keeps the exact keys in the type, which
 * an annotation would widen. A slot such as `{phone}` has to be spelt alike in both languages of a
 * pair, since one value fills it whichever is shown. The keys are used as plain strings, for
 * example `phoneFailed` in the phone change, so a renamed key must be renamed there too. The tests
 * find fields and buttons by the whole Russian text, so a new wording here needs the same one
 * there.
 */
export const workerCabinetMessages = {
  menu_profile: ['Профиль', 'Profile'],
  menu_salary: ['Зарплата', 'Salary'],

  profile: ['Профиль', 'Profile'],
  edit: ['редактировать', 'edit'],
  editProfile: ['Редактировать профиль', 'Edit profile'],
  personalData: ['Личные данные', 'Personal data'],
  worker_firstname: ['Имя', 'First name'],
  worker_middlename: ['Отчество', 'Middle name'],
  worker_lastname: ['Фамилия', 'Last name'],
  worker_phone: ['телефон', 'phone'],
  worker_email: 'e-mail',
  worker_timezone: ['Часовой пояс', 'Timezone'],
  worker_profile_success_update: ['Информация обновлена', 'Information updated'],
  exitFromAccount: ['Выйти из аккаунта', 'Exit from account'],
  change_theme: ['Сменить тему', 'change theme'],
  change_lang: ['Сменить язык', 'change lang'],

  changePassword: ['Сменить пароль', 'Change password'],
  currentPassword: 'Введите текущий пароль',
  newPassword: 'Введите новый пароль',
  confirmPassword: 'Повторите новый пароль',
  passwordChanged: ['Пароль изменен успешно', 'Password changed successfully'],

  worker_profile_change_phone: ['Сменить телефон', 'change phone'],
  worker_profile_sent_confirmation_code: [
    'На номер {phone} будет отправлен код подтверждения',
    'At {phone} number will be sent a confirmation code',
  ],
  worker_profile_enter_new_phone: ['Введите новый телефон', 'Enter a new phone'],
  sendCode: ['Отправить код', 'Send code'],
  enterCode: ['Введите код подтверждения', 'Enter code'],
  enterCod: ['Введите код', 'Enter code'],
  repeatCode: ['Отправить код еще раз', 'Send the code again'],
  worker_profile_code_was_sent: [
    'Код подтверждения был отправлен на {phone}',
    'confirmation code was sent to {phone}',
  ],
  worker_profile_enter_code_new_number: [
    'Введите код подтверждения нового номера',
    'Enter the verification code of the new rooms',
  ],
  worker_profile_sent_confirmation_code_new_number: [
    'Код подтверждения был отправлен на новый номер {phone}',
    'confirmation code was sent to a new number {phone}',
  ],
  worker_profile_change_locked: ['Смена телефона заблокирована', 'Changing the phone is locked'],
  worker_profile_to_many_attempts: [
    'Вы превысили число неудачных попыток ввода кода.',
    'You have exceeded the number of failed attempts to enter the code.',
  ],
  worker_profile_contact_support: ['Свяжитесь со службой поддержки', 'Contact Support'],
  copy: ['Скопировать', 'Copy'],
  phoneChanged: ['Телефон изменён', 'Phone changed'],
  phoneFailed: [
    'Не удалось сменить телефон. Свяжитесь со службой поддержки',
    'The phone could not be changed. Contact support',
  ],

  removeAccount: ['Удалить аккаунт', 'Remove account'],
  removeAccountText1: [
    'Вы уверены, что хотите удалить аккаунт?',
    'Are you sure you want to remove the account?',
  ],
  removeAccountText2: ['Восстановить его будет невозможно', 'It will be impossible to restore it'],

  support: ['Техническая поддержка', 'Technical support'],
  supportProgram: ['Программа удалённого доступа', 'Remote Access Program'],
  supportDocs: ['Инструкции по работе с системой', 'Instructions for working with the system'],
} satisfies Catalogue
