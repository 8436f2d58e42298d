import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['e2e/**/*.test.ts'],
    globalSetup: ['./e2e/sunucu.ts'],
    env: { TZ: 'Europe/Istanbul' },
    testTimeout: 60000,
    hookTimeout: 60000,
    // The roads share one server and its records.
    fileParallelism: false,
  },
})
