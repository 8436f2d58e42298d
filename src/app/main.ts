import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { oturumBitince } from '../shared/api'
import { tekerlekKoru } from '../shared/form/sayiAlani'
import { acilisiBildir, kabukBul } from '../shared/kabuk'
import { oturumuBitir } from '../shared/oturum/oturum'
import { useAlert } from '../shared/pencere/useAlert'
import '../shared/tema.css'
import App from './App.vue'
import { yonlendiriciKur } from './router'

const router = yonlendiriciKur()
oturumBitince(oturumuBitir)
tekerlekKoru()
document.documentElement.classList.toggle('kabuk', !!kabukBul())
const uygulama = createApp(App).use(createPinia()).use(router)
uygulama.config.errorHandler = (hata) => {
  useAlert().showToast('Ekranda bir hata oluştu. Sayfayı yenileyip yeniden deneyin.', 'error')
  reportError(hata)
}
uygulama.mount('#app')
void acilisiBildir()
