import { htmlKacis } from '../../shared/metin'

const BASLIKLAR = [1.05, 1.1, 1.15] as const

/** An assistant's answer as HTML. What it holds of markup is text; only its own marks become bold, italic, code and lists. */
export const aiYanitHtml = (metin: string) =>
  BASLIKLAR.reduce<string>(
    (html, boy, i) =>
      html.replace(new RegExp(`^#{${3 - i}} (.*)$`, 'gm'), `<strong style="font-size:${boy}em">$1</strong>`),
    htmlKacis(metin),
  )
    .replace(/\*\*(.+?)\*\*/g, '<strong>$1</strong>')
    .replace(/\*(.+?)\*/g, '<em>$1</em>')
    .replace(/`([^`]+)`/g, '<code>$1</code>')
    .replace(/^(- |\d+\. )/gm, '• ')
    .replace(/\n/g, '<br>')
