import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { oturumBitince } from '../shared/api'
import { acilisiBildir } from '../shared/kabuk'
import '../shared/tema.css'
import App from './App.vue'
import { yonlendiriciKur } from './router'

const router = yonlendiriciKur()
oturumBitince(() => void router.replace('/login'))
createApp(App).use(createPinia()).use(router).mount('#app')
void acilisiBildir()
