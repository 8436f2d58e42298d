import { useMediaQuery } from '@vueuse/core'

/**
 * Whether the window is as narrow as a phone's. Paper is narrow too, but its pages are counted first: a list that turned
 * into cards on the way there would end with the last page that it had as a table.
 */
export const useDarPencere = () => useMediaQuery('screen and (max-width: 768px)')
