/*
 * Texts of the staff screens by message key. A pair holds the Russian text first and the English
 * one second; a lone string has no separate translation. The `satisfies` check tests the shape yet
 * keeps the exact keys in the type.
 */
import type { Catalogue } from '@/core/i18n/translator'

export const workersMessages = {
  dashboard_workers: ['Сотрудники', 'Workers'],
  dashboard_inviteWorker: ['Пригласить сотрудника', 'Invite worker'],
  jobs: ['Должности', 'Jobs'],
  dashboard_fio: ['ФИО', '\u00a0Full name'],
  dashboard_job: ['Должность', 'Job'],
  newRole: ['Создать должность', 'Create a job'],
  dashboard_phone: ['Телефон', 'Phone'],
  email: 'Email',
  chat: ['Чат', 'Chat'],
  dashboard_cafe: ['Организация', 'Cafe'],
  dashboard_department: 'Отдел (необязательно)',
  dashboard_email_address: ['Введите email сотрудника', "Enter the employee's email address"],
  dashboard_send_invite: ['Отправить приглашение', 'Send invite'],
  dashboard_invitation_sent: ['Приглашение отправлено', 'Invitation sent'],
  dashboard_tab_places: ['Отделы', 'Workshops'],
} satisfies Catalogue
