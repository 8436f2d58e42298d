import { createApp } from 'vue'
import '../src/shared/tema.css'
import Liste from './Liste.vue'

createApp(Liste, { duzensiz: location.hash === '#duzensiz' }).mount('#app')
