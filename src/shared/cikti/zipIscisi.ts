import { zipYaz } from './zip'

/** Packs away from the page, which would stand still for as long as large files take. */
addEventListener('message', async ({ data }: MessageEvent<File[]>) => {
  try {
    postMessage(await zipYaz(data))
  } catch (hata) {
    postMessage(String(hata))
  }
})
