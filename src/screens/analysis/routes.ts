import type { AppRoute } from '@/core/router/routes'

export const analysisRoutes: AppRoute[] = [
  {
    path: 'analysis/abcxyz',
    name: 'analysisAbcxyz',
    meta: { name: 'Анализ. ABC.', cafePermissions: ['analyze_abc'] },
  },
  {
    path: 'analysis/rfm',
    name: 'analysisRfm',
    meta: { name: 'Анализ. RFM.', cafePermissions: ['analyze_rfm'] },
  },
  {
    path: 'analysis/cohort',
    name: 'analysisCohort',
    meta: { name: 'Когортный анализ.', cafePermissions: ['analyze_cohort'] },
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
]
