import { onMounted, type Ref } from 'vue'

/** The button that started a row's edit is gone: the keyboard goes on in the row's first field. */
export const useSatirOdagi = (satir: Readonly<Ref<HTMLElement | null>>) =>
  onMounted(() => satir.value?.querySelector<HTMLElement>('input, select')?.focus())
