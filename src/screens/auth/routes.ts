import type { AppRoute } from '@/core/router/routes'

const meta = { isPublic: true }

export const authRoutes: AppRoute = {
  path: '/auth',
  children: [
    { path: 'login', name: 'login', meta },
    { path: 'recovery', name: 'recovery', meta },
    { path: 'recovery/complete', name: 'recovery-complete', meta },
    { path: 'recovery/:code', name: 'recovery-newpass', meta },
    { path: 'register', name: 'register', meta },
    { path: 'register/complete', name: 'register-complete', meta },
    { path: 'email-confirm/:code', name: 'email-confirm', meta },
    { path: 'privacy', name: 'privacy', meta },
    { path: '/privacy/accept', name: 'privacyAccept', meta },
    { path: 'policy', name: 'policy', meta },
  ],
}
