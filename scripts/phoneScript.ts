import type { Plugin } from 'vite'

/** Writes the phone app's own script into the page, where one is set: what it offers is there first. */
export function phoneScript(): Plugin {
  let src: string | undefined
  return {
    name: 'phone-script',
    configResolved({ env }) {
      src = env.VITE_PHONE_SCRIPT
    },
    // After the build has looked for scripts: this one comes with the app.
    transformIndexHtml: {
      order: 'post',
      handler: () => (src ? [{ tag: 'script', attrs: { src }, injectTo: 'head-prepend' }] : []),
    },
  }
}
