import { createApp } from 'vue'
import '../src/shared/tema.css'
import Liste from './Liste.vue'

createApp(Liste).mount('#app')
