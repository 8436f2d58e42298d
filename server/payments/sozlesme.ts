/*
 * Holds the two legal texts that belong to paying online, each wrapped into a full page by
 * duzSayfa. They are built once when the module is loaded and contain nothing of a request or a
 * patient, so the same value can serve each visitor. The company's name comes from SIRKET_UNVANI
 * in the text as in the footer, which keeps the two alike. The contract refers to the refund terms
 * by the fixed path /iptal-iade-kosullari, so that address and this link have to change together.
 */
import { html } from 'hono/html'
import { SIRKET_UNVANI } from '../../src/payments/online/sirket'
import { duzSayfa } from './sayfa'

/** What a patient agrees to before paying online. */
export const mesafeliSatisSozlesmesi = duzSayfa(
  'Mesafeli Satış Sözleşmesi',
  html`
    <h2>1. Taraflar</h2>
    <p>
      Bu sözleşme, ağız ve diş sağlığı hizmetini sunan ${SIRKET_UNVANI} (“Klinik”) ile ödeme bağlantısını kullanarak
      ödeme yapan kişi (“Hasta”) arasında kurulur. Kliniğin ilgili şubesi ve telefonu ödeme sayfasında gösterilir.
    </p>
    <h2>2. Konu</h2>
    <p>
      Sözleşmenin konusu, Hasta ile klinikte kararlaştırılan tedavinin bedelinin tamamının veya bir bölümünün internet
      üzerinden kartla ödenmesidir. Tedavinin kapsamı ve toplam bedeli, Hastanın klinikte onayladığı tedavi planında
      yazılıdır.
    </p>
    <h2>3. Bedel ve ödeme</h2>
    <ul>
      <li>Ödenecek tutar, ödeme sayfasında Türk lirası olarak ve vergiler dahil gösterilir.</li>
      <li>Ödeme, ödeme kuruluşunun güvenli sayfasında 3D Secure doğrulamasıyla alınır.</li>
      <li>Kart bilgileri Klinik tarafından görülmez ve saklanmaz.</li>
      <li>Taksitli ödemelerde kartı veren banka vade farkı uygulayabilir.</li>
    </ul>
    <h2>4. Hizmetin ifası</h2>
    <p>Tedavi, randevu günlerinde kliniğin şubesinde yapılır. Alınan ödeme, Hastanın tedavi borcundan düşülür.</p>
    <h2>5. Cayma ve iade</h2>
    <p>
      Cayma, iptal ve iade,
      <a href="/iptal-iade-kosullari">İptal ve İade Koşulları</a>
      sayfasında anlatıldığı gibi yapılır.
    </p>
    <h2>6. Uyuşmazlıklar</h2>
    <p>
      Uyuşmazlıklarda, yasada belirtilen parasal sınırlar içinde Hastanın yerleşim yerindeki tüketici hakem heyetleri ve
      tüketici mahkemeleri yetkilidir.
    </p>
  `,
)

/**
 * The terms describe how the rest of the program and the branches behave: an unused link runs out
 * by itself, and an accepted refund reaches the card within 14 days. A change to either has to be
 * carried into this text, as it is what the patient has agreed to.
 */
export const iptalIadeKosullari = duzSayfa(
  'İptal ve İade Koşulları',
  html`
    <h2>Ödemeden önce</h2>
    <p>Ödeme bağlantısını kullanmak zorunlu değildir. Kullanılmayan bağlantının süresi kendiliğinden dolar.</p>
    <h2>Başlanmamış tedavi</h2>
    <p>
      Hasta, tedavisine başlanmadan önce ödemesinin iadesini isteyebilir. Bunun için ödemeyi aldığı şubeye telefonla
      veya yazılı olarak başvurması yeterlidir.
    </p>
    <h2>Başlanmış tedavi</h2>
    <p>Yapılmış işlemlerin ve Hastaya özel hazırlanmış ürünlerin bedeli düşülür, kalan tutar iade edilir.</p>
    <h2>İadenin yapılması</h2>
    <ul>
      <li>İade, ödemenin yapıldığı karta, başvurunun kabulünden sonra en geç 14 gün içinde gönderilir.</li>
      <li>Tutarın karta yansıması, kartı veren bankanın süresine bağlıdır.</li>
      <li>Taksitli ödemelerde banka, iadeyi taksitler halinde yansıtabilir.</li>
    </ul>
    <h2>Hatalı veya çift çekim</h2>
    <p>Hatalı çekimler, şubenin bilgilendirilmesinden sonra kesinti yapılmadan iade edilir.</p>
  `,
)
