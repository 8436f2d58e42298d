/** The company that runs the clinics, as contracts and payment pages name it. */
export const SIRKET_UNVANI = 'Velmer Ağız ve Diş Sağlığı Hizmetleri A.Ş.'
