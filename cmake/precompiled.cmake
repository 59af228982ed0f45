# The precompiled headers: what most folders of an area include. Sources may rely on src/all.h only;
# BUILD=alone precompiles nothing else, and so checks that they include the rest themselves.
add_pch(all "" all.h)
add_pch(engine all
  engine/animation/animator.h engine/animation/tween.h engine/content/assets.h engine/content/audio.h
  engine/text/format.h engine/text/json.h engine/text/text.h
  engine/ui/button.h engine/ui/canvas.h engine/ui/description.h engine/ui/image.h
  engine/ui/renderer.h engine/ui/text.h)
add_pch(app engine app/screen.h)
add_pch(machines engine slots/machines/common/common.h)
add_pch(legacy engine slots/legacy/hub/hub.h slots/legacy/texts/casino_text.h)
add_pch(machine_rules all practice/slots/machine_rules.h)
add_pch(tests engine test_app.h)
add_pch(machine_tests tests
  slots/machines/common/common.h slots/machines/support/machine_case.h slots/slot_rig.h)

# The tests spend their time in these folders: optimising them halves a run under the sanitizers.
set(hot_folders "^src/(engine|terminal)")
if(BUILD STREQUAL sanitize)
  set(flags_optimised -O1)
  add_pch(optimised "" all.h)
endif()

function(pch_of folder out)
  if(BUILD STREQUAL sanitize AND folder MATCHES ${hot_folders})
    set(pch optimised)
  elseif(BUILD STREQUAL alone OR folder MATCHES ${hot_folders})
    set(pch all)
  elseif(folder MATCHES "^src/(devtools|features|lobby|startup|tables)")
    set(pch app)
  elseif(folder MATCHES "^src/slots/machines/")
    set(pch machines)
  elseif(folder MATCHES "^src/slots/legacy/" AND NOT folder MATCHES "/records$")
    set(pch legacy)
  elseif(folder MATCHES "^src/practice/machines/")
    set(pch machine_rules)
  elseif(folder MATCHES "^tests/slots/(machines|framework)")
    set(pch machine_tests)
  elseif(folder MATCHES "^tests")
    set(pch tests)
  else()
    set(pch engine)
  endif()
  set(${out} ${pch} PARENT_SCOPE)
endfunction()
