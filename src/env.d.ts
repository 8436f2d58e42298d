/// <reference types="vite/client" />

interface Window {
  __hideSplash?: () => void
}
