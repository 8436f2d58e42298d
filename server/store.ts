import { snapshotDemo } from './admin/snapshot'
import { adminTablolari } from './admin/tablolar'
import { cekirdekTablolari } from './cekirdek'
import { cekirdekDemo } from './cekirdekDemo'
import { reklamDemo } from './channels/reklamDemo'
import { chatDemo } from './channels/chat'
import { karsilamaDemo } from './channels/karsilama'
import { channelsTablolari } from './channels/tablolar'
import { clinicDemo, clinicTablolari } from './clinic/tablolar'
import { crmDemo, crmTablolari } from './crm/tablolar'
import { gorevSahipleriDemo } from './followup/gorev'
import { notUlastirmaDemo } from './followup/notDemo'
import { followupDemo, followupTablolari } from './followup/tablolar'
import { labDemo, labTablolari } from './lab/tablolar'
import { bildirimDemo } from './mobile/bildirimDemo'
import { mutabakatDemo } from './management/mutabakat'
import { managementDemo, managementTablolari } from './management/tablolar'
import { mobileTablolari } from './mobile/tablolar'
import { patientDemo, patientTablolari } from './patient/tablolar'
import { takipDemo } from './patient/takipDemo'
import { paymentsDemo, paymentsTablolari } from './payments/tablolar'
import { tahsilatDemo } from './payments/tahsilat/demo'
import { rastgele } from './rastgele'
import { ortoDemo } from './treatment/ortoDemo'
import { treatmentDemo, treatmentTablolari } from './treatment/tablolar'

/** All records, each table declared by the area that owns it. */
function bosDepo() {
  // The demo patients and users have ids below this.
  let sonId = 10000
  return {
    /** Ids are unique over all tables, so that a mixed-up id is never somebody else's record. */
    yeniId: () => ++sonId,
    ...cekirdekTablolari(),
    ...clinicTablolari(),
    ...crmTablolari(),
    ...channelsTablolari(),
    ...patientTablolari(),
    ...treatmentTablolari(),
    ...paymentsTablolari(),
    ...labTablolari(),
    ...followupTablolari(),
    ...mobileTablolari(),
    ...managementTablolari(),
    ...adminTablolari(),
  }
}
export type Depo = ReturnType<typeof bosDepo>

/** A store of its own with the demo data, whose dates are relative to today. */
export function depoKur({ demoParola = 'demo', gizli }: { demoParola?: string; gizli?: string } = {}): Depo {
  const depo = bosDepo()
  cekirdekDemo(depo, demoParola, gizli)
  // Each area has its own row of numbers: a change in one leaves the others' demo data as they are.
  patientDemo(depo, rastgele(11))
  treatmentDemo(depo, rastgele(22))
  takipDemo(depo)
  paymentsDemo(depo, rastgele(33))
  labDemo(depo, rastgele(44))
  followupDemo(depo, rastgele(55))
  bildirimDemo(depo)
  ortoDemo(depo)
  tahsilatDemo(depo)
  mutabakatDemo(depo)
  clinicDemo(depo)
  // The candidates come from the ads.
  reklamDemo(depo)
  crmDemo(depo)
  karsilamaDemo(depo)
  chatDemo(depo)
  notUlastirmaDemo(depo)
  gorevSahipleriDemo(depo)
  managementDemo(depo)
  snapshotDemo(depo)
  return depo
}
