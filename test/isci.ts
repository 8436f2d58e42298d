import { isProxy } from 'vue'
import { zipYaz } from '../src/shared/cikti/zip'

/** happy-dom knows no workers; this one does the page's only such work in place. */
export class Isci {
  onmessage?: (olay: { data: Blob }) => void
  postMessage(dosyalar: File[]) {
    // A browser can't hand over what is watched.
    if (isProxy(dosyalar)) throw new DOMException('Proxy', 'DataCloneError')
    void zipYaz(dosyalar).then((data) => this.onmessage?.({ data }))
  }
  terminate() {}
}
