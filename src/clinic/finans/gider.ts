/** A refund to a patient, of which a doctor bears a part. The name tells it, in capitals. */
export const iadeMi = (turAd: string | undefined) => /İADE|IADE/.test(turAd ?? '')
