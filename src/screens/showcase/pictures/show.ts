import { h, render, type App } from 'vue'
import type { PictureName } from '.'
import StateSheet from './StateSheet.vue'

const place = document.createElement('div')

/** Draws a sheet over the page, with everything that the running client provides. */
export function show(name: PictureName): void {
  const { __vue_app__: app } = document.querySelector('#app') as Element & { __vue_app__: App }
  const sheet = h(StateSheet, { name, key: name })
  sheet.appContext = app._context
  document.body.append(place)
  render(sheet, place)
}
