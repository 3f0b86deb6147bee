import type { Router } from 'express'

export function analyses(_api: Router): void {}
