/*
 * Describes the analysis pages of a cafe: ABC, RFM and the cohorts with their campaigns, drawn
 * inside a shared section frame and loaded on demand. The paths are relative, so the array has to
 * be placed among the children of another route. Pages with a `menu` record belong to the group
 * `analysis`, which cafeMenu.ts shows to holders of `marketing`; `cafePermissions` names the right
 * for the page itself.
 */
import type { RouteRecordRaw } from 'vue-router'
import { section } from '@/core/router/routes'

export const analysisRoutes: RouteRecordRaw[] = [
  {
    path: 'analysis',
    component: () => import('@/ui/layout/SectionFrame.vue'),
    children: [
      {
        path: 'abcxyz',
        name: 'analysisAbcxyz',
        component: () => import('./AbcPage.vue'),
        meta: {
          menu: { group: 'analysis', order: 1, label: 'ABC анализ' },
          name: 'Анализ. ABC.',
          cafePermissions: ['analyze_abc'],
        },
      },
      {
        path: 'rfm',
        name: 'analysisRfm',
        component: () => import('./RfmPage.vue'),
        meta: {
          menu: { group: 'analysis', order: 2, label: 'RFM анализ' },
          name: 'Анализ. RFM.',
          cafePermissions: ['analyze_rfm'],
        },
      },
      ...section(
        {
          path: 'cohort',
          name: 'analysisCohort',
          component: () => import('./CohortsPage.vue'),
          meta: {
            menu: { group: 'analysis', order: 3, label: 'Когортный анализ' },
            name: 'Когортный анализ.',
            cafePermissions: ['analyze_cohort'],
          },
        },
        {
          path: 'cohort/detail/:cohortId',
          name: 'analysisCohortDetails',
          // The fixed segment `detail` keeps ids apart from sibling pages, so `cohort/new` can't
          // be read as a cohort id.
          component: () => import('./CampaignDetailsPage.vue'),
          meta: { name: 'Рекламная кампания, детали.', cafePermissions: ['analyze_cohort'] },
        },
        {
          path: 'cohort/new',
          name: 'analysisCohortNew',
          // Creating a campaign has a right of its own; `analyze_cohort` covers the list and the
          // details.
          component: () => import('./CampaignNewPage.vue'),
          meta: { name: 'Новая рекламная кампания.', cafePermissions: ['analyze_cohort_create'] },
        },
      ),
    ],
  },
]
