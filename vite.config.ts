import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { sandbox } from './sandbox/plugin.ts'
import { firstLoad } from './scripts/firstLoad.ts'
import { licences } from './scripts/licences.ts'
import { phoneScript } from './scripts/phoneScript.ts'

const port = Number(process.env.PORT) || 8700

export default defineConfig({
  plugins: [vue(), sandbox(), firstLoad(), licences(), phoneScript()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  // Loaded on first use, but made ready at the start of `npm run dev`.
  optimizeDeps: {
    include: ['photoswipe', 'socket.io-client', 'centrifuge', 'interactjs', 'maska'],
  },
  server: { host: '127.0.0.1', port },
  preview: { host: '127.0.0.1', port },
  build: {
    target: 'es2022',
    chunkSizeWarningLimit: 400,
    // Safari never asks again for a file whose preload has failed, not even after a reload.
    modulePreload: false,
    rolldownOptions: {
      // They are slow on a busy machine, and nothing can be done about it.
      checks: { pluginTimings: false },
      output: {
        // What several screens need comes in few files: a till opens with 19 in place of 116. They
        // follow the layers, so that none waits for another in a circle.
        codeSplitting: {
          groups: [
            // With all that the sign-in form needs: each file that names another costs a round trip.
            {
              name: 'start',
              test: /src.(main.ts|screens.auth.(AuthLayout|LoginPage))/,
              priority: 4,
            },
            { name: 'kit', test: /src.(core|ui.(form|layout|portal))/, priority: 3 },
            { name: 'tables', test: /src.ui/, minShareCount: 2, priority: 2 },
            { name: 'domain', test: /src.domain/, minShareCount: 2, priority: 1 },
            {
              debugName: 'screens',
              name: (id) => /src.screens.(\w+)/.exec(id)?.[1] ?? null,
              minShareCount: 2,
            },
          ],
        },
      },
    },
  },
  test: {
    environment: 'happy-dom',
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts', 'scripts/**/*.test.ts'],
    setupFiles: ['scripts/testSetup.ts'],
    // A busy machine takes its time.
    testTimeout: 20_000,
    maxWorkers: Number(process.env.WORKERS) || undefined,
  },
})
