/** What the server made of one day's leads or call notes, or of a period's ads; each fills the fields that it counts. */
export interface AiAnalizSonuc {
  tarih?: string
  toplamLead?: number
  setiSayisi?: number
  toplamSonuc?: number
  toplamHarcama?: number
  toplamNot?: number
  durumMap?: Record<string, number>
  subeMap?: Record<string, number>
  sorumluMap?: Record<string, number>
  ai?: { content?: string; inputTokens?: number; outputTokens?: number }
}
