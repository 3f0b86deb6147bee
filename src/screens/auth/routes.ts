/*
 * Lists the pages that serve visitors before the sign-in, drawn inside AuthLayout.vue and loaded
 * on demand. Every child carries the same `meta` object, so a change to it reaches all of them.
 */
import type { RouteRecordRaw } from 'vue-router'

const meta = { isPublic: true }

export const authRoutes: RouteRecordRaw = {
  path: '/auth',
  component: () => import('./AuthLayout.vue'),
  children: [
    { path: 'login', name: 'login', meta, component: () => import('./LoginPage.vue') },
    { path: 'recovery', name: 'recovery', meta, component: () => import('./RecoveryPage.vue') },
    {
      path: 'recovery/complete',
      name: 'recovery-complete',
      meta,
      component: () => import('./RecoveryCompletePage.vue'),
    },
    {
      path: 'recovery/:code',
      name: 'recovery-newpass',
      meta,
      // `recovery/complete` also fits this pattern, but vue-router ranks a fixed segment above a
      // parameter, so that page wins whatever the order of the records.
      component: () => import('./RecoveryNewPasswordPage.vue'),
    },
    { path: 'register', name: 'register', meta, component: () => import('./RegisterPage.vue') },
    {
      path: 'register/complete',
      name: 'register-complete',
      meta,
      component: () => import('./RegisterCompletePage.vue'),
    },
    {
      path: 'email-confirm/:code',
      name: 'email-confirm',
      meta,
      component: () => import('./EmailConfirmPage.vue'),
    },
    { path: 'privacy', name: 'privacy', meta, component: () => import('./PrivacyPolicyPage.vue') },
    {
      path: '/privacy/accept',
      name: 'privacyAccept',
      meta,
      // The leading slash takes this address out of `/auth`, though the page is still drawn inside
      // the layout.
      component: () => import('./PrivacyAcceptPage.vue'),
    },
    { path: 'policy', name: 'policy', meta, component: () => import('./UserAgreementPage.vue') },
  ],
}
