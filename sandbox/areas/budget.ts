import type { Router } from 'express'

export function budget(_api: Router): void {}
