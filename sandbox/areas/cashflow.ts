import type { Router } from 'express'

export function cashflow(_api: Router): void {}
