import { useState } from 'react'
import { StyleSheet, type TextInputProps } from 'react-native'

import type { AccountAddress } from '#/core/session/types'
import { useSessionValue } from '#/core/session/useAppSession'
import { TextField } from '#/ui/form/TextField'
import { AppIcon, icons } from '#/ui/icons/AppIcon'
import { PressArea } from '#/ui/press/PressArea'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, palette } from '#/ui/theme'
import { useActs } from '../frame/Acts'
import { Words } from '../frame/Card'
import { FormPage } from '../frame/FormPage'
import { useSync } from '../frame/useLookUp'
import { useRetiredSession } from '../operations'
import type { PageParams } from '../RetiredPage'

type TextKey = Exclude<keyof AccountAddress, 'id' | 'isDefault'>
/** Without a choice the first address becomes the default one. */
type AddressDraft = Record<TextKey, string> & { isDefault?: boolean }

interface AddressField extends TextInputProps {
  key: TextKey
  label: string
  accepts: RegExp
  refusal: string
}

// Lengths count as the server counts them, in UTF-16 units.
const fields: readonly AddressField[] = [
  {
    key: 'recipientName',
    label: '收货人',
    placeholder: '请输入收货人姓名',
    maxLength: 50,
    autoComplete: 'name',
    accepts: /^[^]{2}/,
    refusal: '请输入收货人姓名',
  },
  {
    key: 'recipientPhone',
    label: '手机号',
    placeholder: '请输入手机号',
    keyboardType: 'phone-pad',
    autoComplete: 'tel',
    accepts: /^1[0-9]{10}$/,
    refusal: '请输入有效的11位手机号',
  },
  {
    key: 'region',
    label: '所在地区',
    placeholder: '省 / 市 / 区',
    maxLength: 60,
    accepts: /[^]/,
    refusal: '请输入省、市、区',
  },
  {
    key: 'detailAddress',
    label: '详细地址',
    placeholder: '街道、楼栋、门牌号等',
    maxLength: 120,
    multiline: true,
    accepts: /^[^]{5}/,
    refusal: '请输入完整的街道、楼栋及门牌号',
  },
]

const empty = { recipientName: '', recipientPhone: '', region: '', detailAddress: '' }

// A pasted number keeps its digits whatever stands between them.
const typed = (key: TextKey, text: string) =>
  key === 'recipientPhone' ? text.replace(/[^0-9]/g, '').slice(0, 11) : text

export const AddressFormScreen = ({ params }: { params: PageParams }) => {
  const addresses = useSessionValue(session => session.shippingAddresses)
  const { refreshShippingAddresses, addShippingAddress, updateShippingAddress } = useRetiredSession()
  const edited = addresses.find(({ id }) => String(id) === params.addressId)
  // The list may be read after the form has opened: it fills what the user has not touched.
  const [changes, setChanges] = useState<Partial<AddressDraft>>({})
  const draft: AddressDraft = { ...empty, ...edited, ...changes }
  const [isFirst, setFirst] = useState(false)
  // A list that could not be read says nothing about a default that may be in it.
  useSync(async () => setFirst((await refreshShippingAddresses()).length === 0))
  const isDefault = draft.isDefault ?? isFirst
  const [refused, setRefused] = useState<readonly TextKey[]>([])
  const { acts, run, isRunning } = useActs()
  const saving = isRunning('save')

  const save = () => {
    const trimmed = Object.fromEntries(fields.map(({ key }) => [key, draft[key].trim()])) as Record<TextKey, string>
    const wrong = fields.filter(({ key, accepts }) => !accepts.test(trimmed[key])).map(({ key }) => key)
    setRefused(wrong)
    if (wrong.length) return
    void run('save', async () => {
      const address = { ...trimmed, isDefault }
      await (edited ? updateShippingAddress({ ...address, id: edited.id }) : addShippingAddress(address))
      acts.leave()
      return '收货地址已保存'
    })
  }

  return (
    <FormPage title={edited ? '编辑收货地址' : '新增收货地址'}>
      {fields.map(({ key, accepts: _accepts, refusal, ...input }) => (
        <TextField
          key={key}
          {...input}
          value={draft[key]}
          error={refused.includes(key) ? refusal : null}
          onChangeText={text => {
            setChanges({ ...changes, [key]: typed(key, text) })
            setRefused(refused.filter(other => other !== key))
          }}
        />
      ))}
      <PressArea
        accessibilityRole="checkbox"
        accessibilityState={{ checked: isDefault }}
        onPress={() => setChanges({ ...changes, isDefault: !isDefault })}
        style={styles.choice}
      >
        <AppIcon
          name={isDefault ? icons.checkCircle : icons.checkCircleOutline}
          color={isDefault ? palette.violet : glaze.lilac}
        />
        <Words as="text">设为默认收货地址</Words>
      </PressArea>
      <GoldButton flat label={saving ? '保存中…' : edited ? '保存修改' : '保存收货地址'} busy={saving} onPress={save} />
    </FormPage>
  )
}

const styles = StyleSheet.create({
  choice: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
})
