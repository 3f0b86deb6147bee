import type { Router } from 'express'

export function promotions(_api: Router): void {}
