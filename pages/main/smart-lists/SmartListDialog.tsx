/*
 * A dialog that names a smart list and edits its rule. The stored rule is turned into rows once,
 * the rows are edited as local state, and each render turns them back into a rule, which is null
 * while they can't be saved. `RuleEditor` holds no rows itself: it passes changed ones up. Nothing
 * reaches the workspace until the dialog is submitted.
 */
import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import type { SmartList } from '../../../shell/messages.ts';
import { Dialog } from '../components/Dialog.tsx';
import { Icon } from '../components/Icon.tsx';
import { Select } from '../components/Select.tsx';
import { texts as listTexts } from '../lists/texts.ts';
import { useWorkspace } from '../state/hooks.ts';
import { focusAddTask } from '../tasks/AddTask.tsx';
import { addSmartList, updateSmartList } from './actions.ts';
import { ConditionFields } from './ConditionFields.tsx';
import {
  addCondition,
  conditionOf,
  joinOf,
  MAX_ROWS,
  type Rows,
  removeCondition,
  rowsOfRule,
  ruleOfRows,
  setCondition,
  setJoin,
} from './rows.ts';
import { texts } from './texts.ts';

/** Edits the smart list, or adds one if none is given. */
export function SmartListDialog({ smartList, onClose }: { smartList?: SmartList; onClose: () => void }) {
  const workspace = useWorkspace();
  const [name, setName] = useState(smartList?.name ?? '');
  // Read only on the first render, so a later change to the smart list doesn't overwrite what the
  // user has edited.
  const [rows, setRows] = useState(() => rowsOfRule(smartList?.rule));
  const rule = ruleOfRows(rows);
  const t = texts();
  const save = async () => {
    // `canSubmit` already rules this out, but the check also narrows the type for the calls below.
    if (rule === null) return false;
    return smartList ? updateSmartList(workspace, smartList.id, name, rule) : addSmartList(workspace, name, rule);
  };
  return (
    <Dialog
      class="smart-list-dialog"
      title={smartList ? t.editSmartList : t.addSmartList}
      submitLabel={smartList ? t.save : listTexts().add}
      canSubmit={name.trim() !== '' && rule !== null}
      onSubmit={save}
      onSubmitted={smartList ? undefined : focusAddTask}
      onClose={onClose}
    >
      <label class="labelled">
        {listTexts().name}
        <input class="field" value={name} onInput={({ currentTarget }) => setName(currentTarget.value)} />
      </label>
      <RuleEditor rows={rows} onChange={setRows} />
    </Dialog>
  );
}

/**
 * The rows alternate: conditions at even indexes, and at odd ones the "and" or "or" that joins
 * their neighbours.
 */
function RuleEditor({ rows, onChange }: { rows: Rows; onChange: (rows: Rows) => void }) {
  const editor = useRef<HTMLFieldSetElement>(null);
  const t = texts();
  // The button that adds or removes a condition may disappear, so the focus moves to the last condition.
  const rowCount = useRef(rows.length);
  // Runs after each render and acts only when the number of rows has changed, so neither opening
  // the dialog nor editing a condition moves the focus. With five rows, (5 - 1) / 2 = 2 is the
  // index of the third and last condition.
  useLayoutEffect(() => {
    if (rowCount.current === rows.length) return;
    rowCount.current = rows.length;
    const last = editor.current?.querySelectorAll('.condition')[(rows.length - 1) / 2];
    last?.querySelector('select')?.focus();
  });

  // Conditions count from 1, so index 4 is number 3. A join is labelled with the number of the
  // condition after it: index 1 gives 2, and index 3 gives 3. The last remaining condition can't
  // be removed.
  const fields = rows.map((row, index) =>
    index % 2 === 0 ? (
      <ConditionFields
        // Removing a condition moves the later ones, whose state must not stay behind.
        key={`${index} of ${rows.length}`}
        number={index / 2 + 1}
        condition={conditionOf(row)}
        onChange={(condition) => onChange(setCondition(rows, index, condition))}
        onRemove={rows.length > 1 ? () => onChange(removeCondition(rows, index)) : undefined}
      />
    ) : (
      <Select
        key={index}
        label={t.join((index + 3) / 2)}
        value={joinOf(row)}
        options={[
          ['and', t.joins.and],
          ['or', t.joins.or],
        ]}
        onChange={(join) => onChange(setJoin(rows, index, join))}
      />
    ),
  );
  // Grouping matters only if the two joins differ, as in "(A and B) or C". The length is tested
  // first because `rows[3]` doesn't exist in a shorter rule.
  const isGrouped = rows.length === MAX_ROWS && joinOf(rows[1]) !== joinOf(rows[3]);
  // The inner fieldset is there even without a group, where the role "none" hides it from
  // assistive technology. Changing a join thus changes only attributes, and the select that was
  // used keeps the focus.
  return (
    <fieldset ref={editor} class="rule-editor">
      <legend>{t.showWhere}</legend>
      <fieldset
        class={`condition-pair ${isGrouped ? 'is-grouped' : ''}`}
        role={isGrouped ? undefined : 'none'}
        aria-label={isGrouped ? t.grouped : undefined}
      >
        {fields.slice(0, 3)}
      </fieldset>
      {fields.slice(3)}
      {rows.length < MAX_ROWS && (
        <button type="button" class="add-condition" onClick={() => onChange(addCondition(rows))}>
          <Icon name="plus" />
          {t.addCondition}
        </button>
      )}
    </fieldset>
  );
}
