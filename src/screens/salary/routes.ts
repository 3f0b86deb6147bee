import { section, type AppRoute } from '@/core/router/routes'

export const salaryRoutes: AppRoute = {
  path: 'salary',
  children: section(
    {
      path: '',
      name: 'workers-salary-list',
      meta: {
        menu: {
          group: 'staff',
          order: 3,
          label: ['Зарплата', 'Salary'],
          rights: ['employees_salary_view'],
        },
      },
    },
    { path: 'detail/:cafeId/:userId', name: 'workers-salary-detail' },
    { path: 'payment/:cafeId/:userId', name: 'workers-salary-payment' },
  ),
}
