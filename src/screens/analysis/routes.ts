import { section, type AppRoute } from '@/core/router/routes'

export const analysisRoutes: AppRoute[] = [
  {
    path: 'analysis/abcxyz',
    name: 'analysisAbcxyz',
    meta: {
      menu: { group: 'analysis', order: 1, label: 'ABC анализ' },
      name: 'Анализ. ABC.',
      cafePermissions: ['analyze_abc'],
    },
  },
  {
    path: 'analysis/rfm',
    name: 'analysisRfm',
    meta: {
      menu: { group: 'analysis', order: 2, label: 'RFM анализ' },
      name: 'Анализ. RFM.',
      cafePermissions: ['analyze_rfm'],
    },
  },
  ...section(
    {
      path: 'analysis/cohort',
      name: 'analysisCohort',
      meta: {
        menu: { group: 'analysis', order: 3, label: 'Когортный анализ' },
        name: 'Когортный анализ.',
        cafePermissions: ['analyze_cohort'],
      },
    },
    {
      path: 'analysis/cohort/detail/:cohortId',
      name: 'analysisCohortDetails',
      meta: { name: 'Рекламная кампания, детали.', cafePermissions: ['analyze_cohort'] },
    },
    {
      path: 'analysis/cohort/new',
      name: 'analysisCohortNew',
      meta: { name: 'Новая рекламная кампания.', cafePermissions: ['analyze_cohort_create'] },
    },
  ),
]
