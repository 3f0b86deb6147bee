import type { Router } from 'express'

export function loyalty(_api: Router): void {}
