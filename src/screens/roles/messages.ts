/*
 * Holds the wording of the screens for jobs and for the rights and pay that go with them: lists
 * and tabs, confirmations and notices, the explanations of inherited and individual rights, and
 * the labels of rates and rewards. Each entry is a pair, Russian first and English second. Code
 * that shows a text names it by key and supplies values for the slots in braces, so the table
 * itself holds no logic.
 */
import type { Catalogue } from '@/core/i18n/translator'

/**
 * `satisfies` checks the shape and still leaves the exact keys in the type. Slots must have the
 * same names in both languages: `partOf` with `held` 3 and `all` 10 reads "3 из 10" or "3 of 10",
 * and a slot renamed in one language would miss its value there. The `ownRights` texts state one
 * rule from different sides: rights set for a single employee stay as they are when the job
 * changes, so they should be reworded together. `bookedWith` and `ownRightsOf` introduce a list,
 * the first by ending in a colon, the second through its `{names}` slot.
 */
export const rolesMessages = {
  jobs: ['Должности', 'Jobs'],
  dashboard_workers: ['Сотрудники', 'Workers'],
  dashboard_job: ['Должность', 'Job'],
  dashboard_job_name: ['Название должности', 'Job name'],
  dashboard_cafe: ['Организация', 'Cafe'],
  dashboard_permissions: ['Права доступа', 'Permissions'],
  dashboard_new_job: ['Новая должность', 'New job'],
  editingJob: ['Редактирование должности {name}', 'Editing job {name}'],
  dashboard_tab_general: ['Общее', 'General'],
  dashboard_tab_access_permission: ['Права должности', 'Job permission'],
  dashboard_salary: ['Зарплата', 'Salary'],
  dashboard_remove_job: ['Удалить должность', 'Delete job'],
  dashboard_modal_delete_job: [
    'Вы действительно хотите удалить сотрудника с должности ',
    'Do you really want to delete a job',
  ],
  dashboard_job_create: ['Должность успешно создана', 'Job create successfully'],
  dashboard_job_update: ['Должность успешно обновлена', 'Job update successfully'],
  dashboard_job_delete: ['Должность успешно удалена', 'Job delete successfully'],
  dashboard_job_removed: ['Должность удалена', 'Role removed'],

  systemSection: ['Раздел системы', 'System section'],
  fullAccess: ['Полный доступ', 'Full access'],
  onlyEmployeePlaces: ['Только по отделам сотрудника', 'Only by employee workshops'],
  settingsInherited: [
    'Настройки наследуются вложенными правами',
    'Settings are inherited by nested rights',
  ],
  partOf: ['{held} из {all}', '{held} of {all}'],
  ownRightsStay: [
    'Сотрудники, которым права настроены отдельно, сохранят свои.',
    'Employees whose rights were set for them alone keep them.',
  ],
  ownRightsOf: [
    'Права настроены отдельно, и изменения должности их не затронут: {names}',
    'These have rights of their own, which no change of the role reaches: {names}',
  ],
  ownRightsBegin: [
    'Права, изменённые здесь, останутся у сотрудника, что бы ни менялось в должности.',
    'Rights changed here stay with the employee, whatever changes in the role.',
  ],
  ownersRights: [
    'Права владельца задаёт его должность.',
    "An owner's rights are those of the role.",
  ],
  makeOwner: ['Сделать владельцем: {name}?', 'Make {name} an owner?'],
  makeOwnerText: [
    'Владелец «{cafe}» получает все права и может убрать других владельцев.',
    'An owner of “{cafe}” gets all rights and may remove other owners.',
  ],
  makeOwnerYes: ['Сделать владельцем', 'Make owner'],
  ownJob: [
    'Это вы сами: «{cafe}» больше не откроется для вас.',
    'This is you: “{cafe}” will no longer open for you.',
  ],
  bookedWith: [
    'К этому сотруднику записаны гости, предупредите их:',
    'Guests have booked this employee, let them know:',
  ],
  granted: ['Есть', 'Granted'],
  notGranted: ['Нет', 'Not granted'],

  dashboard_fixed_rate: ['Фиксированная ставка', 'Fixed rate'],
  dashboard_per_hour: ['за час', 'per hour'],
  dashboard_per_shift: ['за смену', 'per shift'],
  rateType: ['Вид', 'Kind'],
  rateAmount: ['Сумма', 'Amount'],
  dashboard_reward_from_sales: ['Вознаграждения от продаж', 'Reward from sales'],
  dashboard_with_sum: ['При сумме от', 'with amount'],
  dashboard_reward: ['Вознаграждение', 'reward'],
  rewardAmount: ['Размер', 'Amount'],
  dashboard_select_percent: ['процент', 'percent'],
  dashboard_select_sum: ['сумма', 'sum'],
  dashboard_add_reward_condition: ['Добавить условие вознаграждения', 'Add reward condition'],
  dashboard_remove_diapason: ['Удалить диапазон', 'Remove range'],
  dashboard_menu_tree_list: ['Список вхождений в меню', 'List of menu tree'],
  menu_not_ready: [
    'В мобильной версии эта функция недоступна. Вы можете настроить список вхождений в меню в планшетной или десктопной версии системы.',
    'This feature is not available on the mobile version. You can customize the list of entries in the menu in the tablet or desktop version of the system.',
  ],
} satisfies Catalogue
