import type { Catalogue } from '@/core/i18n/translator'
import { settings } from '@/core/settings'

/** Texts of the screens before the sign-in. */
export const authMessages = {
  registration: ['Регистрация', 'Registration'],
  entrance: ['Вход', 'Log in'],
  english: ['Английский', 'English'],
  russian: ['Русский', 'Russian'],
  ForgotYourPassword: ['Забыли пароль', 'Forgot your password'],
  enterEmail: ['Введите email', 'Enter email'],
  enterPassword: ['Введите пароль', 'Enter password'],
  password: ['Пароль', 'Password'],
  confirmPass: ['Повторите пароль', 'Confirm password'],
  continue: ['Далее', 'Continue'],
  finish: ['Завершить', 'Finish'],
  login: ['Войти', 'Login'],
  alreadyHave: ['Уже есть аккаунт?', 'Already have account?'],
  logInToTabulo: [`Вход в ${settings.siteName}`, `Login to ${settings.siteName}`],
  regInToTabulo: [`Регистрация в ${settings.siteName}`, `Registration in ${settings.siteName}`],
  recoveryPass: ['Восстановление пароля', 'Password recovery'],
  createNewPass: ['Установка нового пароля', ' Setting a new password'],
  newPass: ['Новый пароль', 'New password'],
  retryPass: ['Повторить новый пароль', 'Repeat new password'],
  wrightNewPass: [
    'Введите новый пароль и нажмите Подтвердить.',
    'Enter a new password and click Confirm.',
  ],
  phone: ['Телефон', 'Phone'],
  back: ['Назад', 'Back'],
  send: ['Отправить', 'Send'],
  ended: ['Готово', 'Finished'],
  chooseLang: ['Выберите язык', 'Choose language'],
  lastName: ['Фамилия', 'Last name'],
  firstName: ['Имя', 'First name'],
  middleName: ['Отчество', 'Middle name'],
  optional: ['Необязательно', 'Optional'],
  minLength: ['Минимальная длина - 5 символов', 'The minimum length is 5 characters'],
  conformation: ['Я ознакомился и принимаю', 'I have read and accept'],
  privacyAccept: [
    'Соглашение на обработку персональных данных',
    'Personal data processing agreement.',
  ],
  policyAccept: [
    `Пользовательское соглашение ${settings.siteName}.`,
    `${settings.siteName} User Agreement.`,
  ],
  privacyReject: [
    'Примите соглашение по обработке персональных данных',
    'Accept the agreement on the processing of personal data',
  ],
  policyReject: ['Примите пользовательское соглашение', 'Accept the user agreement'],
  sendEmail: [
    'На данный e-mail будет выслано письмо с инструкцией по восстановлению доступа',
    'A letter with instructions for restoring access will be sent to this e-mail',
  ],
  succesReg: ['Вы зарегистрировались в системе!', 'You are registered in the system!'],
  passwordChanged: ['Пароль изменен', 'Password changed'],
  emailConfirmed:
    'Ваш email успешно подтвержден. Авторизуйтесь с помощью email и пароля, введённых при регистрации.',
  checkEmails: [
    'На Ваш email отправлено письмо со ссылкой для активации аккаунта. Письма нет? Проверьте папку «Спам».',
    'Check your mailbox. A letter was sent to it with further instructions. Is it missing? Look into the spam folder.',
  ],
  recoveryEmails: 'На Ваш email отправлено письмо со ссылкой для восстановления пароля.',
} satisfies Catalogue
